/*
 * Moves a player through two neighbouring sectors and checks which scenes are loaded around it.
 * The fixture reads the sectors, the loader and the member from JSON, puts them into the scene
 * Island, and runs until the first sector's scene is there. Tests then set the player's position,
 * run some frames and compare the names of the scenes.
 */
#include "engine/scene/Streaming.h"

#include "engine/Application.h"
#include "engine/files/Json.h"
#include "engine/scene/ObjectReader.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace
{
// Each scene consists of one object with the scene's name.
class EmptyScenes : public SceneSource
{
public:
    const std::vector<std::string>& List() const override { return _list; }
    bool IsReady(const std::string&) override { return true; }
    std::vector<std::unique_ptr<GameObject>> Make(const std::string& name) override
    {
        std::vector<std::unique_ptr<GameObject>> objects;
        objects.push_back(GameObject::MakeDetached(name));
        return objects;
    }

private:
    // The list stays empty because the sectors ask for their scenes by name.
    std::vector<std::string> _list;
};

class Streaming : public testing::Test
{
protected:
    Streaming()
    {
        application.Scenes().SetSource(std::make_unique<EmptyScenes>());
        // The sectors meet at x = 50: Forest spans -50 to 50, and Beach 50 to 150. The loader
        // reaches 20 to each side of the player.
        const JsonDocument document(R"([
            {"name": "Forest_Area_1", "StreamingSector": {"size": [100, 50, 100], "scene": "Forest"}},
            {"name": "Beach_Area_2", "position": [100, 0, 0], "StreamingSector": {"size": [100, 50, 100], "scene": "Beach"}},
            {"name": "Player", "RegionLoader": {"loadSize": [40, 40, 40]}, "StreamingMember": {}}
        ])");
        Scene& island = application.Scenes().MakeScene("Island");
        for (auto& object : ObjectReader("test").Read(document.Root()))
            application.Scenes().Add(std::move(object), {}, island);
        player = application.Scenes().FindByName("Player");
        loader = player->GetComponent<RegionLoader>();
        application.Run(0.2);
    }
    std::vector<std::string> Names()
    {
        std::vector<std::string> names;
        for (const auto& scene : application.Scenes().Scenes())
            names.push_back(scene->Name());
        return names;
    }
    void GoTo(float x) { player->GetTransform().SetPosition({x, 0, 0}); }

    Application application{{.isStepped = true}};
    Ref<GameObject> player;
    Ref<RegionLoader> loader;
};
} // namespace

TEST_F(Streaming, PartsOfTheWorldComeAndGoWithThePlayer)
{
    EXPECT_THAT(Names(), ElementsAre("Island", "Forest"));
    EXPECT_TRUE(loader->IsRegionLoaded());
    // The loader now reaches x = 55 and so touches Beach. IsRegionLoaded reports this before
    // another frame has run.
    GoTo(35);
    EXPECT_FALSE(loader->IsRegionLoaded());
    application.Run(0.2);
    EXPECT_THAT(Names(), ElementsAre("Island", "Forest", "Beach"));
    EXPECT_TRUE(loader->IsRegionLoaded());
    // The loader ends at x = 48, just outside Beach, yet the scene is kept. This margin avoids
    // repeated loads for a player who walks along a border.
    GoTo(28); // still near its border
    application.Run(0.2);
    EXPECT_EQ(Names().size(), 3u);
    GoTo(100);
    application.Run(0.2);
    EXPECT_THAT(Names(), ElementsAre("Island", "Beach"));

    // Streamed scenes are also unloaded with the scene that holds their sectors, even while they are loading.
    GoTo(50);
    // Around x = 50 both sectors are needed, so Forest has just been requested when Island goes.
    application.RunFrame();
    application.Scenes().Unload(application.Scenes().Find("Island"));
    application.Run(0.2);
    EXPECT_THAT(Names(), ElementsAre());
}

TEST_F(Streaming, AMemberKnowsItsSectorsWhenItIsSwitchedOnAgain)
{
    const Ref<StreamingMember> member = player->GetComponent<StreamingMember>();
    ASSERT_EQ(member->Sectors().size(), 1u);
    GoTo(90);
    member->SetEnabled(false);
    // No frame runs after the move, so the member must look up its sectors while it is being
    // enabled.
    member->SetEnabled(true);
    ASSERT_EQ(member->Sectors().size(), 1u);
    EXPECT_EQ(member->Sectors()[0]->Name(), "Beach_Area_2");
}
