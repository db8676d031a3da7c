# What every target of this project is built with: use_build_options(target).
add_library(build_options INTERFACE)
target_include_directories(build_options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
target_link_libraries(build_options INTERFACE glm::glm Threads::Threads)
target_compile_definitions(build_options INTERFACE GLM_FORCE_CTOR_INIT GLM_FORCE_LEFT_HANDED GLM_ENABLE_EXPERIMENTAL)
target_compile_options(build_options INTERFACE -Wall -Wextra -Werror -Winvalid-pch -Wno-missing-field-initializers)
target_link_options(build_options INTERFACE -fuse-ld=lld)
if(SANITIZE)
    target_compile_options(build_options INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=all)
    target_link_options(build_options INTERFACE -fsanitize=address,undefined)
endif()

# Without these settings ccache stores nothing that uses a precompiled header, and worktrees share nothing.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_NOHASHDIR=1
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
endif()

# A header, not an option of the compiler: files that don't include it come from ccache in every worktree.
file(CONFIGURE OUTPUT generated/ProjectFolder.h CONTENT "#define PROJECT_FOLDER \"@CMAKE_SOURCE_DIR@\"\n" @ONLY)

# One precompiled header for all targets; this library only exists to build it.
file(CONFIGURE OUTPUT Precompiled.cpp CONTENT "")
add_library(precompiled OBJECT ${CMAKE_BINARY_DIR}/Precompiled.cpp)
target_link_libraries(precompiled PRIVATE build_options)
target_precompile_headers(precompiled PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/Precompiled.h)
set(precompiling_launcher ${CMAKE_SOURCE_DIR}/cmake/compile.sh ${CMAKE_CXX_COMPILER_LAUNCHER})
set_target_properties(precompiled PROPERTIES CXX_COMPILER_LAUNCHER "${precompiling_launcher}")

function(use_build_options target)
    target_link_libraries(${target} PRIVATE build_options)
    target_precompile_headers(${target} REUSE_FROM precompiled)
endfunction()
