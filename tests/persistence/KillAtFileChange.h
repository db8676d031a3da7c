#pragma once

#include <csignal>
#include <functional>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

// Runs it in a process of its own, which is killed as it is about to make its nth change in a folder, such as putting a
// written file in the place of an old one; the first is 0. False if it came to its end before. What comes before the
// call of `watch` isn't counted.
inline bool KillAtFileChange(int n, const std::function<void(const std::function<void()>& watch)>& run)
{
    const pid_t process = fork();
    if (process == 0)
    {
        run(
            []
            {
                ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
                raise(SIGSTOP);
            });
        _exit(0);
    }
    const auto isChange = [](const __ptrace_syscall_info& info)
    {
        switch (info.entry.nr)
        {
        case SYS_renameat:
        case SYS_renameat2:
        case SYS_unlinkat:
        case SYS_mkdirat:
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
    };
    bool isKilled = false, isWatched = false;
    int status = 0;
    // Threads stop one by one, each under a number of its own.
    for (pid_t stopped; (stopped = waitpid(-1, &status, __WALL)) > 0;)
    {
        if (WIFEXITED(status) || WIFSIGNALED(status))
        {
            if (stopped == process)
                return isKilled;
            continue;
        }
        if (!std::exchange(isWatched, true))
            ptrace(PTRACE_SETOPTIONS, process, 0, PTRACE_O_TRACESYSGOOD | PTRACE_O_TRACECLONE | PTRACE_O_EXITKILL);
        else if (WSTOPSIG(status) == (SIGTRAP | 0x80))
        {
            __ptrace_syscall_info info{};
            ptrace(static_cast<__ptrace_request>(PTRACE_GET_SYSCALL_INFO), stopped, sizeof info, &info);
            if (info.op == PTRACE_SYSCALL_INFO_ENTRY && isChange(info) && n-- == 0)
            {
                isKilled = true;
                kill(process, SIGKILL);
                continue;
            }
        }
        ptrace(PTRACE_SYSCALL, stopped, 0, 0);
    }
    return isKilled;
}
