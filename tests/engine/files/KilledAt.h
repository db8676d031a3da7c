#pragma once

#include <cerrno>
#include <csignal>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

// Whether this system call changes something on a disk.
inline bool ChangesFiles(const __ptrace_syscall_info& call)
{
    switch (call.entry.nr)
    {
    case SYS_write:
    case SYS_renameat2:
    case SYS_renameat:
    case SYS_unlinkat:
    case SYS_mkdirat:
    case SYS_syncfs:
#ifdef SYS_rename
    case SYS_rename:
    case SYS_unlink:
    case SYS_rmdir:
    case SYS_mkdir:
#endif
        return true;
    default:
        return false;
    }
}

// Runs the action in a process of its own, which is killed just before its nth change on a disk. False if it ended
// before that.
template <class Action>
bool KilledAt(int n, Action action)
{
    const pid_t child = fork();
    if (child == 0)
    {
        ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
        raise(SIGSTOP);
        action();
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESYSGOOD | PTRACE_O_TRACECLONE | PTRACE_O_EXITKILL);
    ptrace(PTRACE_SYSCALL, child, nullptr, 0);
    for (pid_t thread; (thread = waitpid(-1, &status, __WALL)) > 0;)
    {
        if (!WIFSTOPPED(status))
        {
            if (thread == child)
                return WIFSIGNALED(status);
            continue;
        }
        __ptrace_syscall_info call{};
        if (WSTOPSIG(status) == (SIGTRAP | 0x80) && ptrace(PTRACE_GET_SYSCALL_INFO, thread, sizeof call, &call) > 0 &&
            call.op == PTRACE_SYSCALL_INFO_ENTRY && ChangesFiles(call) && --n == 0)
            kill(child, SIGKILL);
        else
            ptrace(PTRACE_SYSCALL, thread, nullptr, 0);
    }
    return false;
}
