#include "engine/files/KilledAt.h"

#include <csignal>
#include <cstddef>
#include <cstring>
#include <filesystem>
#include <gtest/gtest.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
constexpr unsigned maxSeconds = 120; // far more than any test needs, even on a busy machine

// Makes this process stop for its parent before each system call of this kind.
void StopAt(DiskChange kind)
{
    static constexpr unsigned calls[] = {
        SYS_renameat2, SYS_renameat, SYS_unlinkat, SYS_mkdirat,
#ifdef SYS_rename
        SYS_rename,    SYS_unlink,   SYS_rmdir,    SYS_mkdir,
#endif
        SYS_syncfs,    SYS_write, // the last two change no names
    };
    std::vector<sock_filter> filter{BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr))};
    for (const unsigned call : std::span(calls).first(std::size(calls) - (kind == DiskChange::Name ? 2 : 0)))
    {
        filter.push_back(BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, call, 0, 1));
        filter.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_TRACE));
    }
    filter.push_back(BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW));
    const sock_fprog program{static_cast<unsigned short>(filter.size()), filter.data()};
    ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
    raise(SIGSTOP); // until the parent has set its options
    prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0);
    if (prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) != 0)
        abort();
}

// A fork copies only the calling thread, so the work of any other thread would never be finished in the copy.
void WaitForOtherThreads()
{
    const auto areThere = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}) > 1; };
    for (unsigned i = 0; areThere(); ++i)
    {
        ASSERT_LT(i, maxSeconds * 1000) << "a thread never ends";
        usleep(1000);
    }
}
} // namespace

bool KilledAt(int n, DiskChange kind, const std::function<void(const std::function<void()>& watch)>& action)
{
    return KilledWhen([n](int i) { return i != n; }, kind, action);
}

bool KilledWhen(
    const std::function<bool(int)>& before, DiskChange kind,
    const std::function<void(const std::function<void()>& watch)>& action)
{
    WaitForOtherThreads();
    const pid_t child = fork();
    if (child == 0)
        [&]() noexcept
        {
            alarm(maxSeconds);
            action([kind] { StopAt(kind); });
            _exit(0);
        }();

    int status = 0, changes = 0;
    // Each thread stops by itself, and has its own process number.
    for (pid_t thread; (thread = waitpid(-1, &status, __WALL)) > 0;)
    {
        if (!WIFSTOPPED(status))
        {
            if (thread != child)
                continue;
            const int signal = WIFSIGNALED(status) ? WTERMSIG(status) : 0;
            EXPECT_TRUE(status == 0 || signal == SIGKILL) << (signal ? strsignal(signal) : "it failed");
            return signal != 0;
        }
        const int event = status >> 16, signal = WSTOPSIG(status);
        if (event == PTRACE_EVENT_SECCOMP && !before(++changes))
        {
            kill(child, SIGKILL);
            continue;
        }
        const bool isStart = event == 0 && signal == SIGSTOP; // the first stop of the process, or of a new thread
        if (isStart && thread == child)
            ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESECCOMP | PTRACE_O_TRACECLONE | PTRACE_O_EXITKILL);
        ptrace(PTRACE_CONT, thread, nullptr, event != 0 || isStart ? 0 : signal);
    }
    return false;
}
