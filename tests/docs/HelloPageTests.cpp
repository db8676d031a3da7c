/*
 * Checks that the page holds the scene file's text unchanged, down to its whitespace.
 */
#include "engine/files/Files.h"
#include "ProjectFolder.h"

TEST(HelloPage, ShowsTheSceneFileAsItIs)
{
    const std::string page = Files::Read(PROJECT_FOLDER "/docs/hello.md");
    EXPECT_NE(page.find(Files::Read(PROJECT_FOLDER "/data/scenes/Pier.json")), std::string::npos);
}
