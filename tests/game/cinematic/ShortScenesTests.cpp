/*
 * Starts the story's short scenes by upgrades, quests or activated objects, and measures through
 * the main camera whether their subject is in the picture. ExpectToShow waits for a cinematic,
 * samples it until it ends and uses Reach to project the subject's mesh corners to the screen. As
 * it returns only after the scene is over or a limit is hit, the tests can play several scenes in
 * a row. Other tests check where the player, his ship and the things around them are during and
 * after a scene.
 */
#include "base/shelter/ShelterUpgradeModel.h"
#include "base/village/HouseBuilding.h"
#include "control/WorldTest.h"
#include "core/ids/WorldObjectID.h"
#include "crafting/stations/StationObjects.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/camera/Camera.h"
#include "engine/input/Screen.h"
#include "engine/physics/Mesh.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "story/quests/data/QuestData.h"
#include "story/quests/QuestsModel.h"
#include "ui/cinematic/CinematicModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::QuestSystem;

namespace
{
// Plays the short scenes of the story, and looks at them as at a film.
class ShortScenes : public WorldTest
{
protected:
    ShortScenes()
    {
        // The ratio is 4 to 3, so the sides of the picture are close and a subject is cut off
        // there first.
        Screen::Current().SetSize({1024, 768}); // the narrowest that is common
        player->SetPosition({4, 1.2f, -125.5f});
        application.Run(0.3);
    }
    // Splits the path at its first slash: "Shelter/Look" takes the root "Shelter" of the main
    // island and looks for "Look" under it. A path needs a slash, because substr throws for a bare
    // root name that exists. An unknown root gives null. This overload hides the inherited Find,
    // hence the using declaration after it.
    Ref<Transform> Find(std::string_view path) const
    {
        const std::string_view root = path.substr(0, path.find('/'));
        for (const auto& object : application.Scenes().Find("MainIsland")->Roots())
            if (object->Name() == root)
                return object->GetTransform().Find(path.substr(root.size() + 1));
        return {};
    }
    using WorldTest::Find;
    static Ref<Data::QuestData> Quest(const std::string& name) { return Assets::Current().Find<Data::QuestData>(name); }

    // How far a thing that should be seen reaches from the middle of the picture: beyond 1 it is cut off.
    static float Reach(const GameObject& thing)
    {
        const Ref<Camera> camera = Camera::Main();
        float reach = 0;
        // A part without a mesh adds no corners. If nothing is measured the result stays 0, which
        // ExpectToShow takes as a missing subject.
        for (const Ref<MeshRenderer>& part : thing.GetComponentsInChildren<MeshRenderer>())
            for (const Vector3& corner : part->GetMesh() ? part->GetMesh()->Data().positions : std::vector<Vector3>())
            {
                const Vector3 place = part->GetTransform().TransformPoint(corner);
                if (place.y < thing.GetTransform().Position().y)
                    continue; // a house rises from the ground
                const Vector3 seen = camera->WorldToViewport(place);
                // Moves the viewport's range of 0 to 1 to a distance from the middle: 0.5 becomes
                // 0, both edges become 1, and 0.9 becomes 0.8.
                const Vector2 aside = glm::abs(Vector2(seen) * 2.0f - 1.0f);
                // A point behind the camera can still project into the picture, so it counts as
                // 100, far outside.
                reach = std::max(reach, seen.z > 0 ? std::max(aside.x, aside.y) : 100);
            }
        return reach;
    }
    // Watches the scene that has just begun.
    void ExpectToShow(std::string_view path)
    {
        const auto cinematic = Find<CinematicModel>();
        // The scene may need some frames to begin; after 60 of them the assertion below gives up.
        // That assertion leaves this helper, not the test that called it.
        for (int frame = 0; frame < 60 && !cinematic->CinematicStarted(); ++frame)
            application.RunFrame();
        ASSERT_TRUE(cinematic->CinematicStarted());
        application.RunFrame();
        float least = 100;
        double seconds = 0;
        // Looks every quarter of a second, so a scene of 5 seconds is measured about 20 times. The
        // limit of 20 seconds keeps a scene that never ends from hanging the test.
        for (; cinematic->CinematicStarted() && seconds < 20; seconds += 0.25)
        {
            const float reach = Reach(Find(path)->GetGameObject());
            EXPECT_LT(reach, 1) << path << " is cut off after " << seconds << " s";
            // Keeps the smallest reach, so that a single look without the subject is enough to
            // fail the last check.
            least = std::min(least, reach);
            application.Run(0.25);
        }
        EXPECT_LT(seconds, 20);
        EXPECT_GT(least, 0) << path << " isn't there";
    }
};
} // namespace

TEST_F(ShortScenes, ShowTheWholeShipAtEachLevel)
{
    Find<ShelterUpgradeModel>()->StartUpgrade(); // buys it
    for (const char* const chapter : {"Wreck", "Flag", "Tar"})
    {
        SCOPED_TRACE(chapter);
        const Ref<Data::QuestData> quest = Quest("MainQuests/" + std::string(chapter));
        // Enters the quest at its last stage, which needs at least one stage in the data.
        Find<QuestsModel>()->ActivateQuest(quest, quest->stages.back().num);
        application.Run(0.5);
        Find<ShelterUpgradeModel>()->StartUpgrade();
        ExpectToShow("Shelter/Look");
    }
    Find<QuestsModel>()->ActivateQuest(Quest("MainQuests/Sea"), 20);
    application.Run(0.5);
    // This scene is played directly from its timeline, not by an upgrade.
    Find("Quests/Sea/20/Journey")->GetComponent<TimelineDirector>()->Play();
    ExpectToShow("Quests/Sea/20/Journey/Ship");
}

TEST_F(ShortScenes, ThePlayerSailsWithHisShipAndIsThenBackOnTheDock)
{
    const Ref<Transform> berth = Find("Shelter/Look");
    // Places are given in the space of the berth, so the fires stay right if the ship's place on
    // the island changes.
    const auto fire = [&](const Vector3& place) -> GameObject&
    {
        return Find<WorldObjectCreator>()
            ->Create(WorldObjectID::CampFire, berth->TransformPoint(place), Quaternion())
            .GetGameObject();
    };
    // The first fire is on the ship, 3.3 above the berth's origin; the second is 5 to the side and
    // must not be touched by the scene.
    const GameObject &aboardFire = fire({0.6f, 3.3f, -0.3f}), &shoreFire = fire({5, 0, 0});
    // Asks whether the renderer is switched on, not whether the camera has it in view.
    const auto isSeen = [](const GameObject& thing)
    { return thing.GetComponentInChildren<MeshRenderer>()->IsEnabled(); };
    application.RunFrame();
    // Only the fire aboard is lit, since its flames are checked after the journey.
    aboardFire.GetComponent<StationObjectView>()->IsActive(true);
    Find<QuestsModel>()->ActivateQuest(Quest("MainQuests/Sea"), 20);
    player->SetPosition({8, 1.3f, -140.5f});
    application.Run(5); // he has reached the end of the dock
    const auto cinematic = Find<CinematicModel>();
    ASSERT_TRUE(cinematic->CinematicStarted());
    const Ref<Transform> figure = player->GetTransform().Find("Figure");
    // Measured in the ship's own space, so the expected place holds while the ship moves.
    const Vector3 aboard = Find("Quests/Sea/20/Journey/Ship")->InverseTransformPoint(figure->Position());
    EXPECT_LT(glm::distance(aboard, Vector3(0, 3.7f, -2)), 0.5f) << "he isn't at the wheel";
    EXPECT_FALSE(isSeen(aboardFire)) << "it hangs in the air where the ship was";
    EXPECT_TRUE(isSeen(shoreFire));
    application.Run(14);
    EXPECT_FALSE(cinematic->CinematicStarted());
    // The figure is a child of the player and left him for the journey; it must be exactly back on
    // him.
    EXPECT_EQ(figure->Position(), player->GetTransform().Position());
    EXPECT_TRUE(isSeen(aboardFire));
    EXPECT_GT(aboardFire.GetComponentInChildren<ParticleSystem>()->ParticleCount(), 0) << "it burns without flames";
    // The tolerance of 1 leaves room for settling on the dock: he was put there at a height of
    // 1.3.
    EXPECT_LT(glm::distance(figure->Position(), Vector3(8, 1, -140.5f)), 1);
}

TEST_F(ShortScenes, ShowTheWholeTownHall)
{
    const auto hall = Find("Village/Town hall")->GetComponent<HouseBuilding>();
    for (int level = 1; level <= 3; ++level)
    {
        // Starting and completing follow at once, so no building time passes. Each level has a
        // child named by its number, which the scene must show.
        hall->StartBuildingProcess(true);
        hall->CompleteBuildingProcess();
        ExpectToShow("Village/Town hall/" + std::to_string(level));
    }
}

TEST_F(ShortScenes, LookAtThePiratesFace)
{
    // The parent comes first, then the stage inside it.
    for (const char* const part : {"Quests/PirateOnTree", "Quests/PirateOnTree/30"})
        Find(part)->GetGameObject().SetActive(true);
    application.Run(3); // he has landed
    ASSERT_TRUE(Find<CinematicModel>()->CinematicStarted());
    const Vector3 face = Find("Quests/PirateOnTree/30/Palm/Jumps")->Position() + Vector3(0, 1.5f, 0);
    const Vector3 seen = Camera::Main()->WorldToViewport(face);
    // Without this, a face behind the camera could pass the check of the middle.
    EXPECT_GT(seen.z, 0);
    EXPECT_LT(glm::distance(Vector2(seen), Vector2(0.5f)), 0.1f);
}
