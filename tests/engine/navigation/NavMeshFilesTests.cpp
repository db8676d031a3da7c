/*
 * Checks that layers of a navigation mesh kept in a folder equal freshly built ones, whatever has
 * happened to the files. ExpectRight asks a new NavMeshFiles for the layers of a soup and compares
 * them byte for byte with those of BuildLayers. As that passes for read and for rebuilt layers
 * alike, the tests also look into the folder where the difference matters. The last test goes
 * through a whole NavMesh instead.
 */
#include "engine/files/Files.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshPiece.h"

#include <gmock/gmock.h>

#include <sys/stat.h>

namespace fs = std::filesystem;

namespace
{
class NavMeshFilesTest : public testing::Test
{
protected:
    static constexpr std::pair<int, int> place{0, 0};

    NavMeshFilesTest()
    {
        NavMeshGeometry ground, house, floor;
        const std::array<Vector3, 4> corners{{{-9, 0, -9}, {-9, 1, 25}, {25, 0, -9}, {25, 2, 25}}};
        ground.AddTriangles(corners, std::array{0, 1, 2, 2, 1, 3}, Matrix4(1));
        house.AddBox({6, 1, 6}, {2, 1, 1}, Matrix4(1));
        floor.AddBox({11, 0.5f, 11}, {2, 1, 2}, Matrix4(1));
        floor.AddBank({11, 0.5f, 11}, {2, 1, 2}, 1, Matrix4(1));
        std::vector<std::shared_ptr<const NavMeshPiece>> pieces;
        for (const NavMeshGeometry& geometry : {ground, house, floor})
            pieces.push_back(std::make_shared<NavMeshPiece>(geometry));
        soup = NavMeshSoup::Of(pieces, place, -100);
    }
    // Copies the layers out of their buffers, so that two sets are compared by value. A file that
    // spoils only heights, hasGround or polygons is noticed as well.
    static std::vector<std::vector<unsigned char>> BytesOf(const std::vector<NavMeshLayer>& layers)
    {
        std::vector<std::vector<unsigned char>> bytes;
        for (const NavMeshLayer& layer : layers)
        {
            bytes.emplace_back(layer.data.get(), layer.data.get() + layer.size);
            bytes.insert(bytes.end(), {layer.heights, layer.hasGround, layer.polygons});
        }
        return bytes;
    }
    // As in a new game, which knows only the files.
    void ExpectRight(const NavMeshSoup& of) const
    {
        EXPECT_EQ(BytesOf(NavMeshFiles(folder).ReadOrBuild(of, place)), BytesOf(BuildLayers(of, place)));
    }
    fs::path OnlyFile() const
    {
        const std::vector<fs::path> files = Files::List(folder);
        EXPECT_EQ(files.size(), 1u);
        return files.at(0);
    }

    NavMeshSoup soup;
    const TemporaryFolder temporary{"ways"};
    const fs::path folder = temporary.Path() / "kept";
};
} // namespace

TEST_F(NavMeshFilesTest, GroundIsReadInLaterGames)
{
    // Equal layers don't show whether they were read, but a file that is replaced by a new one
    // gets another inode.
    const auto inode = [&]
    {
        // The word struct is needed, since the function stat hides the type of the same name.
        struct stat status
        {
        };
        stat(OnlyFile().c_str(), &status);
        return status.st_ino;
    };
    ExpectRight(soup);
    const auto written = inode();
    ExpectRight(soup);
    EXPECT_EQ(inode(), written) << "it was made anew";
}

TEST_F(NavMeshFilesTest, DamagedAndForeignFilesAreMadeAnew)
{
    ExpectRight(soup);
    const fs::path file = OnlyFile();
    const std::string whole = Files::Read(file);
    Random random(1);
    const auto anyPlace = [&](std::size_t size)
    { return static_cast<std::size_t>(random.Range(0, static_cast<int>(size) - 1)); };
    const auto right = BytesOf(BuildLayers(soup, place));
    // The rounds take turns: a file cut short, perhaps to nothing, then one changed byte, then 20
    // changes.
    for (int i = 0; i < 150; ++i)
    {
        std::string damaged = whole;
        if (i % 3 == 0)
            damaged.resize(anyPlace(whole.size()));
        else
            for (int flips = i % 3 == 1 ? 1 : 20; flips > 0; --flips)
                damaged[anyPlace(whole.size())] ^= static_cast<char>(random.Range(1, 255));
        Files::Write(file, damaged);
        ASSERT_EQ(BytesOf(NavMeshFiles(folder).ReadOrBuild(soup, place)), right);
        EXPECT_EQ(Files::Read(file), whole);
    }

    NavMeshSoup other = soup;
    other.corners[0].y += 3;
    ExpectRight(other);
    // Puts the intact file of the other land under the name of the first, so the name alone can't
    // vouch for what is inside.
    for (const fs::path& foreign : Files::List(folder))
        if (foreign != file)
            Files::Write(file, Files::Read(foreign));
    ExpectRight(soup);
}

TEST_F(NavMeshFilesTest, NoChangeOfTheLandMeetsOldGround)
{
    ExpectRight(soup);
    Random random(1);
    for (int i = 0; i < 30; ++i)
    {
        NavMeshSoup changed = soup;
        const int corner = random.Range(0, static_cast<int>(soup.corners.size()) - 1);
        changed.corners[static_cast<std::size_t>(corner)][i % 3] += random.Range(-1.0f, 1.0f);
        ExpectRight(changed);
    }
    NavMeshSoup roofed = soup, heaped = soup;
    roofed.groundEnd = 0; // the ground is a roof
    ExpectRight(roofed);
    heaped.solids.front().isBank = true;
    ExpectRight(heaped);
    // Without these two, the checks above would prove little if groundEnd and isBank had no effect
    // on the layers.
    EXPECT_NE(BytesOf(BuildLayers(soup, place)), BytesOf(BuildLayers(roofed, place)));
    EXPECT_NE(BytesOf(BuildLayers(soup, place)), BytesOf(BuildLayers(heaped, place)));
}

TEST_F(NavMeshFilesTest, AFolderThatCantBeWrittenOnlyCostsTime)
{
    Files::MakeFolder(temporary.Path());
    // No folder can be made where a file has the name, so both calls below have to build.
    Files::WriteNew(folder, "a file in its place");
    ExpectRight(soup);
    ExpectRight(soup);
}

TEST_F(NavMeshFilesTest, TheLastRoomOfADiskIsLeftToTheSaves)
{
    Files::MakeFolder(folder);
    const std::uint64_t free = Files::FreeBytes(folder);
    // The second argument is the space that has to stay free. Twice of what there is can't be
    // kept, half of it can, and both leave a margin for what other programs write meanwhile.
    NavMeshFiles(folder, free * 2).ReadOrBuild(soup, place);
    EXPECT_TRUE(Files::List(folder).empty());
    NavMeshFiles(folder, free / 2).ReadOrBuild(soup, place);
    EXPECT_EQ(Files::List(folder).size(), 1u);
}

TEST_F(NavMeshFilesTest, FilesThatNobodyUsesAreDeletedOnceThereAreTooMany)
{
    constexpr int many = 4100;
    ExpectRight(soup);
    const fs::path used = OnlyFile();
    for (int i = 0; i < many; ++i)
        Files::WriteNew(folder / std::to_string(i), "old");
    const fs::path foreign = folder / "notes";
    Files::WriteNew(foreign, "somebody's own");
    const auto now = fs::file_time_type::clock::now();
    // The used file and the notes are made the oldest, so by age alone they would go first.
    // Reading must save the one, and the other has to be spared though nobody reads it.
    for (const fs::path& file : Files::List(folder))
        fs::last_write_time(file, now - std::chrono::hours(file == used || file == foreign ? 3 : 2));
    ExpectRight(soup); // reads it
    NavMeshSoup other = soup;
    other.corners[0].y += 1;
    ExpectRight(other); // writes a new one
    EXPECT_LT(Files::List(folder).size(), many / 2u);
    EXPECT_TRUE(Files::Exists(used));
    EXPECT_TRUE(Files::Exists(foreign));
}

TEST_F(NavMeshFilesTest, AGameThatEndsDoesntMakeTheRest)
{
    constexpr float end = 400;
    NavMeshGeometry land;
    const std::array<Vector3, 4> corners{{{-end, 0, -end}, {-end, 0, end}, {end, 0, -end}, {end, 0, end}}};
    land.AddTriangles(corners, std::array{0, 1, 2, 2, 1, 3}, Matrix4(1));
    const std::size_t tiles = NavMeshPiece(land).Shares().size();
    Files::MakeFolder(folder);
    {
        // The mesh is destroyed at the end of the block, soon after the building began. It mustn't
        // finish all tiles of the 800 m square first, so fewer than half may have files.
        NavMesh mesh(folder);
        mesh.Put(1, land);
        mesh.BuildMuch(); // other threads begin
    }
    EXPECT_LT(Files::List(folder).size(), tiles / 2);
}
