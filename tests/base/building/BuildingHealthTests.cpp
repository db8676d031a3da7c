/*
 * Checks that damage to building parts outlives a restart, separately for each thing, and that a
 * wall's look follows its health. The helpers build objects from JSON text, a test hurts them
 * through AdjustHealth or SetHealth, and SaveAndRestart() writes the changes and starts the game
 * anew. Building the same thing again must then give the saved value instead of the 20 or 30 in
 * the text. Only numbers and plain values are carried over a restart; objects are made or found
 * again after it.
 */
#include "base/building/BuildingHealthModel.h"

#include "core/CoreScene.h"
#include "core/ids/WorldObjectID.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;

namespace
{
class BuildingHealthTest : public CoreScene, public Object
{
public:
    void Count() { ++_deaths; }

protected:
    using Health = Ref<BuildingHealthModel>;

    // Two kinds of things: a fence that belongs to the scene, and walls that the player built.
    static Health Fence()
    {
        // The fixed _uuid is what ties a second Fence() to the first one's saved state. If it
        // changed, the new fence would start at 20 instead of the saved 12.
        return AddObjects(R"([{"name": "Fence", "BuildingHealthModel": {
            "_data": {"_uuid": "5c1d9e3f7a2b4c8896d0e4f1a3b7c5d9", "Health": 20}, "_healthMax": 20}}])")
            .front()
            ->GetComponent<BuildingHealthModel>();
    }
    // Number 0 asks for a new wall with an ID of its own; another number brings back the wall that
    // was saved under it.
    Health Wall(std::uint32_t number = 0)
    {
        const JsonDocument document(R"([{"name": "Wall",
            "WorldObjectModel": {"_data": {"_uuid": "2d7f5a4c3e1b4684b9c2a6f8d1e47385"},
                "_worldObjectID": "construction_wood_wall_solid"},
            "WorldObjectController": {"_worldObjectModel": "."},
            "BuildingHealthModel": {
                "_data": {"_uuid": "7e3a1c5d9b4f4d2a8c6e0f2b4d6a8c1e", "Health": 20}, "_healthMax": 20}}])");
        // The fixture owns the template, so it outlives this call. The next call replaces and
        // destroys it, so source must not be kept.
        _template = std::move(ObjectReader("test").Read(document.Root()).front());
        const auto source = _template->GetComponent<WorldObjectModel>();
        const auto creator = Find<WorldObjectCreator>();
        WorldObjectModel& wall = number ? creator->Create(number, source, creator->Transform())
                                        : creator->Create(source, {9, 0, 0}, glm::identity<Quaternion>(), {1, 1, 1});
        return wall.GetComponent<BuildingHealthModel>();
    }
    void SaveAndRestart()
    {
        Find<Core::Storage::StorageModel>()->SaveChanged();
        Restart();
    }

    std::unique_ptr<GameObject> _template;
    int _deaths = 0;
};
} // namespace

TEST_F(BuildingHealthTest, DamageIsSavedForEachThingUntilItIsDestroyed)
{
    const Health wall = Wall();
    const std::uint32_t number = wall->GetComponent<WorldObjectModel>()->ID;
    wall->AdjustHealth(-5);
    // Takes the next ID, which is why number + 1 finds it below. Its 20 - 1 = 19 must not mix with
    // the first wall's 15.
    Wall()->AdjustHealth(-1); // another wall of the same template
    Fence()->AdjustHealth(-8);
    SaveAndRestart();
    EXPECT_EQ(Wall(number)->Health(), 15);
    EXPECT_EQ(Wall(number + 1)->Health(), 19);

    const Health fence = Fence();
    EXPECT_EQ(fence->Health(), 12);
    fence->OnDeath.Add(this, &BuildingHealthTest::Count);
    fence->AdjustHealth(-20);
    // 12 - 20 = -8: health isn't stopped at zero, and a further hit below zero reports a death
    // again.
    EXPECT_EQ(fence->Health(), -8);
    EXPECT_EQ(_deaths, 1);
    fence->AdjustHealth(-1);
    EXPECT_EQ(_deaths, 2);
    SaveAndRestart();
    // A destroyed fence leaves no saved health behind, so a new one begins with the full 20.
    EXPECT_EQ(Fence()->Health(), 20);
}

TEST_F(BuildingHealthTest, APartThatComesLaterIsSavedWithItsBuilding)
{
    const auto addTower = [](const Health& wall)
    {
        // The tower stays inactive until it has its parent, so it wakes up as a part of that wall.
        // Both towers share one _uuid; only the wall above them tells 30 - 4 = 26 from 30 - 9 =
        // 21.
        const Ref<GameObject> tower = AddObjects(R"([{"name": "Tower", "active": false, "BuildingHealthModel": {
            "_data": {"_uuid": "a4c2e6f8b0d14735928f0e5d7c6b4a13", "Health": 30}, "_healthMax": 30}}])")
                                          .front();
        tower->GetTransform().SetParent(wall->GetTransform());
        tower->SetActive(true);
        return tower->GetComponent<BuildingHealthModel>();
    };
    const Health wall = Wall();
    const std::uint32_t number = wall->GetComponent<WorldObjectModel>()->ID;
    addTower(wall)->AdjustHealth(-4);
    addTower(Wall())->AdjustHealth(-9);
    SaveAndRestart();
    EXPECT_EQ(addTower(Wall(number))->Health(), 26);
    EXPECT_EQ(addTower(Wall(number + 1))->Health(), 21);
}

TEST_F(BuildingHealthTest, ADamagedWallLooksDamagedAlsoAfterARestart)
{
    const auto creator = Find<WorldObjectCreator>();
    WorldObjectModel& wall = creator->Create(WorldObjectID::defense_wall_wood_middle, {}, glm::identity<Quaternion>());
    const std::uint32_t number = wall.ID;
    const auto height = [](const WorldObjectModel& shown)
    { return shown.GetComponent<Renderer>()->LocalBounds().Size().y; };
    application.RunFrame();
    const float whole = height(wall);
    const Health health = wall.GetComponent<BuildingHealthModel>();
    float last = whole;
    // Each value must lower the wall visibly, by more than 0.05 against the one before, so no two
    // of the four states may look alike.
    for (const float left : {220.0f, 140.0f, 20.0f})
    {
        health->SetHealth(left);
        EXPECT_LT(height(wall), last - 0.05f);
        last = height(wall);
    }
    health->SetHealth(300);
    EXPECT_EQ(height(wall), whole);
    // The same health at which last was measured, so the wall made after the restart can be
    // compared with it exactly.
    health->SetHealth(20);
    SaveAndRestart();
    const auto again = Find<WorldObjectCreator>();
    const auto source = Assets::Current().FindTemplate("defense_wall_wood_middle")->GetComponent<WorldObjectModel>();
    const WorldObjectModel& saved = again->Create(number, source, again->Transform());
    application.RunFrame();
    EXPECT_EQ(height(saved), last);
}
