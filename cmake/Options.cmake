# A newer compiler than CI's gcc 12 also warns of sound code: that is shown, and doesn't stop a build.
if(CMAKE_CXX_COMPILER_VERSION VERSION_GREATER_EQUAL 13)
    set(CMAKE_COMPILE_WARNING_AS_ERROR OFF)
endif()

# The options with which every target of this project is built: use_build_options(target).
add_library(build_options INTERFACE)
target_include_directories(build_options INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_BINARY_DIR}/generated)
target_link_libraries(build_options INTERFACE glm::glm Threads::Threads)
target_compile_definitions(build_options INTERFACE GLM_FORCE_CTOR_INIT GLM_FORCE_LEFT_HANDED GLM_ENABLE_EXPERIMENTAL)
target_compile_options(build_options INTERFACE -Wall -Wextra -Wsuggest-override -Winvalid-pch -Wno-missing-field-initializers)
if(CMAKE_UNITY_BUILD)
    target_compile_options(build_options INTERFACE -Wno-subobject-linkage) # which takes batched files for headers
endif()
target_link_options(build_options INTERFACE -fuse-ld=lld)
if(SANITIZE)
    target_compile_options(build_options INTERFACE -fsanitize=address,undefined -fno-sanitize-recover=all)
    # A program at a fixed address starts faster, since its millions of addresses needn't be adjusted first.
    target_link_options(build_options INTERFACE -fsanitize=address,undefined -no-pie)
endif()

# Without these settings, ccache stores nothing that uses a precompiled header, reads the whole header for each file,
# and shares nothing between worktrees.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_INODECACHE=1
        CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} ${CCACHE})
endif()

# In a header instead of a compiler option, so that files that don't include it come from ccache in every worktree.
file(CONFIGURE OUTPUT generated/ProjectFolder.h CONTENT "#define PROJECT_FOLDER \"@CMAKE_SOURCE_DIR@\"\n" @ONLY)

# Ground that was kept in files is of no use to a build that makes or packs it in another way.
set(nav_mesh_version "")
foreach(file NavMeshFiles.cpp NavMeshLayers.h NavMeshLayers.cpp NavMeshPolygons.h NavMeshPolygons.cpp)
    set(file ${CMAKE_SOURCE_DIR}/src/engine/navigation/${file})
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
    file(MD5 ${file} hash)
    string(APPEND nav_mesh_version ${hash})
endforeach()
file(CONFIGURE OUTPUT generated/NavMeshVersion.h CONTENT "#define NAV_MESH_VERSION \"@nav_mesh_version@\"\n" @ONLY)

# One precompiled header for all targets; these libraries exist only to build it. It fits files optimized the same way.
file(CONFIGURE OUTPUT Precompiled.cpp CONTENT "")
set(precompiling_launcher ${CMAKE_SOURCE_DIR}/cmake/compile.sh ${CMAKE_CXX_COMPILER_LAUNCHER})
function(add_precompiled_header name)
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/Precompiled.cpp)
    target_link_libraries(${name} PRIVATE build_options)
    target_compile_options(${name} PRIVATE ${ARGN})
    target_precompile_headers(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src/engine/Precompiled.h)
    set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "${precompiling_launcher}")
endfunction()
add_precompiled_header(precompiled)

# use_build_options(target [ALWAYS_FAST]): with ALWAYS_FAST, the target is optimized in quick builds too.
function(use_build_options target)
    target_link_libraries(${target} PRIVATE build_options)
    if("ALWAYS_FAST" IN_LIST ARGN AND CMAKE_CXX_FLAGS MATCHES "-O0")
        add_precompiled_header(precompiled_fast -O2)
        target_compile_options(${target} PRIVATE -O2)
        target_precompile_headers(${target} REUSE_FROM precompiled_fast)
    else()
        target_precompile_headers(${target} REUSE_FROM precompiled)
    endif()
endfunction()
