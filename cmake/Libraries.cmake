# Only src/engine includes these, and only in its .cpp files.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(Bullet REQUIRED)
find_package(glm REQUIRED)
find_package(nlohmann_json REQUIRED)
find_package(SDL2 REQUIRED)
find_package(CURL REQUIRED)
find_package(OpenAL REQUIRED)
find_package(ZLIB REQUIRED)
pkg_check_modules(DRAWING REQUIRED IMPORTED_TARGET epoxy egl imgui freetype2)
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip)
find_path(RECAST_INCLUDE DetourNavMesh.h PATH_SUFFIXES recastnavigation REQUIRED)
find_path(STB_INCLUDE stb_image_write.h PATH_SUFFIXES stb REQUIRED)

add_library(engine_libraries INTERFACE)
target_include_directories(engine_libraries SYSTEM INTERFACE
    ${BULLET_INCLUDE_DIRS} ${RECAST_INCLUDE} ${STB_INCLUDE} ${OPENAL_INCLUDE_DIR})
target_link_libraries(engine_libraries INTERFACE
    ${BULLET_LIBRARIES} DetourCrowd DetourTileCache Detour Recast nlohmann_json::nlohmann_json SDL2::SDL2 CURL::libcurl
    ${OPENAL_LIBRARY} PkgConfig::DRAWING PkgConfig::ZIP ZLIB::ZLIB Threads::Threads)
