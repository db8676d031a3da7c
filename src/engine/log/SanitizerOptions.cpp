// The sanitizers' options, built into each program that uses them, so that they apply however it is started.
#ifdef __SANITIZE_ADDRESS__
extern "C" const char* __asan_default_options()
{
    // Without the last option, the search for leaks can crash in the thread-local memory of a graphics driver.
    return "detect_leaks=1:detect_stack_use_after_return=1:intercept_tls_get_addr=0";
}

extern "C" const char* __ubsan_default_options()
{
    return "print_stacktrace=1";
}
#endif
