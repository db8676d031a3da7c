/*
 * Checks that things lying in the world rest on what is below them, hover at the right height, and
 * come down when their support goes, also across a restart. The tests run on the loaded island:
 * they pick open places, put containers, floors, graves or loot there, break or take something,
 * let time pass, and measure the gap under the things. Begin notes what lay there at the outset,
 * so that Things gives only what a test added. It must be called again after a restart, as the
 * terrain is then another object.
 */
#include "control/WorldTest.h"
#include "core/ids/WorldObjectID.h"
#include "core/IHealth.h"
#include "crafting/stations/StationModel.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/Terrain.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemsDB.h"
#include "items/world/DropModels.h"
#include "items/world/ItemPickup.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "vitals/death/tomb/TombsModel.h"
#include "world/markers/TokensModel.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectCreator.h"

using namespace Game;
using namespace Game::Models;

namespace
{
class RestingThingsTest : public WorldTest
{
protected:
    RestingThingsTest() { Begin(); }
    void Begin()
    {
        _terrain = application.Scenes().FindObjectOfType<Terrain>();
        // Filled only once: after a restart the things that a test added are there too, and noting
        // them would hide them from Things.
        if (_old.empty())
            for (const Ref<Resting>& thing : application.Scenes().FindObjectsOfType<Resting>())
                _old.insert(thing->GetTransform().Position().x);
    }
    float Ground(float x, float z) const
    {
        return _terrain->GetTransform().Position().y + _terrain->SampleHeight({x, 0, z});
    }
    // Places on the island with nothing but ground within two metres, far from each other.
    std::vector<Vector3> OpenPlaces(std::size_t count, float steepest)
    {
        // Tries random spots until enough fit, so it doesn't return if count or steepest ask for
        // more than the island has.
        std::vector<Vector3> places;
        while (places.size() < count)
        {
            const float x = _random.Range(-140.0f, 140.0f), z = _random.Range(-130.0f, 130.0f);
            const Vector3 place(x, Ground(x, z), z);
            // The height differences are taken over 2 m, so half of rise is the slope: 0.8 m gives
            // 0.4.
            const float rise =
                std::max(std::abs(Ground(x + 1, z) - Ground(x - 1, z)), std::abs(Ground(x, z + 1) - Ground(x, z - 1)));
            // The box is raised by twice the slope so that the ground itself doesn't count as an
            // obstacle. With steepest 0.4 it begins 0.9 m above the place, while such a slope
            // rises 0.8 m over its 2 m.
            if (place.y > 1 && rise / 2 < steepest &&
                std::ranges::none_of(places, [&](const Vector3& other) { return glm::distance(other, place) < 9; }) &&
                Physics::OverlapBox(
                    place + Vector3(0, 2 + 2 * steepest, 0), {2, 1.9f, 2}, glm::identity<Quaternion>(), Layers::Visible,
                    Triggers::Ignore)
                    .empty())
                places.push_back(place);
        }
        return places;
    }
    Ref<GameObject> Put(WorldObjectID kind, const Vector3& place) const
    {
        return Find<WorldObjectCreator>()->Create(kind, place, glm::identity<Quaternion>()).GetGameObject();
    }
    static std::shared_ptr<SavableItem> Make(std::string_view name = "component_nails")
    {
        return Share<SavableItem>(ItemsDB::Instance().GetItem(name), 2);
    }
    static void Break(const GameObject& object)
    {
        // The health may sit on a child. Taking away exactly what is left brings it to zero,
        // whatever the kind of object.
        const Ref<IHealth> health = object.GetComponentInChildren<IHealth>();
        health->AdjustHealth(-health->Health());
    }
    // The things that weren't there at the beginning.
    std::vector<Ref<Resting>> Things() const
    {
        std::vector<Ref<Resting>> things = application.Scenes().FindObjectsOfType<Resting>();
        // An old thing is known by its exact x, which doesn't change while it only rises or falls.
        std::erase_if(things, [&](const auto& thing) { return _old.contains(thing->GetTransform().Position().x); });
        return things;
    }
    // How much too high a thing is above what carries it. Only what hovers may do so above other things.
    static float Gap(const Resting& thing)
    {
        const std::string& name = thing.Name();
        // How high the thing's own position is above its foot: the dropped container 0.96, things
        // with a body and graves 0, the hovering rest 0.5.
        const float height = name == "drop_container"                            ? 0.96f
                             : thing.GetComponent<Rigidbody>() || name == "Tomb" ? 0
                                                                                 : 0.5f;
        const Vector3 foot = thing.GetTransform().Position() - Vector3(0, height, 0);
        // The ray begins 0.4 m above the foot so that a thing that sank a little still finds its
        // support and gives a negative gap. The first hit that counts is taken, so the hits must
        // come nearest first.
        for (const RaycastHit& hit :
             Physics::RaycastAll({foot + Vector3(0, 0.4f, 0), {0, -1, 0}}, 500, Layers::Visible, Triggers::Ignore))
            if (!hit.collider->GetTransform().IsChildOf(thing.GetTransform()) &&
                !(thing.GetComponent<Rigidbody>() && hit.collider->GetGameObject().GetComponentInParent<Resting>()))
                return hit.distance - 0.4f;
        return 500;
    }

    Random _random{21};

private:
    Ref<Terrain> _terrain;
    std::set<float> _old;
};
} // namespace

TEST_F(RestingThingsTest, WhatADestroyedContainerHeldLiesRoundIt)
{
    constexpr std::array kinds{
        WorldObjectID::CampFire, WorldObjectID::Furnance, WorldObjectID::items_loom,
        WorldObjectID::items_box_wooden_large};
    const std::vector<Vector3> places = OpenPlaces(24, 0.4f);
    std::vector<Ref<GameObject>> boxes;
    std::size_t stacks = 0;
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        const Ref<GameObject>& box = boxes.emplace_back(Put(kinds.at(i % kinds.size()), places[i]));
        const auto station = box->GetComponent<StationModel>();
        auto& container = station ? station->ItemsContainer() : box->GetComponent<LootObject>()->ItemsContainer();
        for (int cell = 0; cell < (station ? 4 : 12); ++cell)
            container.AddCell(Make());
        // Counts the cells that are really filled, so the number holds however AddCell spreads the
        // items.
        stacks += std::size_t(container.CountCells() - container.GetEmptyCellsCount());
    }
    for (const Ref<GameObject>& box : boxes)
        Break(*box);
    application.Run(1.5, slowFrame);
    const std::vector<Ref<Resting>> things = Things();
    EXPECT_EQ(things.size(), stacks);
    for (const Ref<Resting>& thing : things)
    {
        const Vector3 at = thing->GetTransform().Position();
        EXPECT_NEAR(Gap(*thing), 0.1f, 0.15f) << "at " << at.x << ", " << at.z;
        EXPECT_TRUE(std::ranges::any_of(places, [&](const Vector3& place) { return glm::distance(place, at) < 3; }));
    }
}

// Also when the game was closed at that very moment.
TEST_F(RestingThingsTest, WhatLiesOnAFloorComesDownWhenTheFloorIsGone)
{
    const std::vector<Vector3> places = OpenPlaces(8, 0.3f);
    std::vector<Ref<GameObject>> floors;
    for (const Vector3& place : places)
    {
        floors.push_back(Put(WorldObjectID::construction_wood_foundation_square, place + Vector3(0, 0.9f, 0)));
        const Vector3 top = place + Vector3(0, 1.2f, 0);
        // Two go to the same spot, so they must find room beside or above each other. With the
        // grave, the floating drop and the container, each floor carries five things.
        PutIntoWorld(Make(), top);
        PutIntoWorld(Make(), top);
        Put(WorldObjectID::Tomb, top + Vector3(1, 0, 1));
        Find<DropItemModel>()->DropItemFloating(Make(), top, false, false);
        Find<DropContainerModel>()->DropContainer(top - Vector3(0.8f, 0, 0.8f), 0, {Make()}, false);
    }
    application.Run(11, slowFrame); // by now, nothing moves by itself
    const auto heights = [&](const std::vector<Vector3>& there, float least, float most)
    {
        int count = 0;
        for (const Ref<Resting>& thing : Things())
        {
            const Vector3 at = thing->GetTransform().Position();
            if (std::ranges::none_of(there, [&](const auto& place) { return glm::distance(place, at) < 4; }))
                continue;
            ++count;
            EXPECT_NEAR(Gap(*thing), 0.08f, 0.16f) << thing->Name() << " at " << at.x << ", " << at.z;
            EXPECT_GT(at.y - Ground(at.x, at.z), least) << thing->Name();
            EXPECT_LT(at.y - Ground(at.x, at.z), most) << thing->Name();
        }
        EXPECT_EQ(count, 5 * int(there.size()));
    };
    heights(places, 0.8f, 2.6f);
    const std::vector<Vector3> first(places.begin(), places.begin() + 4), second(places.begin() + 4, places.end());
    // These floors go while the game runs; the other four go right before saving, with no frame
    // between, so their things are saved in mid-air and must come down after loading.
    for (int i = 0; i < 4; ++i)
        Break(*floors[std::size_t(i)]);
    application.Run(1.5, slowFrame);
    heights(first, -0.1f, 1.1f);

    for (int i = 4; i < 8; ++i)
        Break(*floors[std::size_t(i)]);
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    WaitUntilLoaded();
    Begin();
    application.Run(1.5, slowFrame);
    heights(places, -0.1f, 1.1f);
}

TEST_F(RestingThingsTest, AGravesMarkerComesDownWithIt)
{
    const Vector3 place = OpenPlaces(1, 0.3f).front();
    const Ref<GameObject> floor = Put(WorldObjectID::construction_wood_foundation_square, place);
    const Ref<GameObject> grave = Put(WorldObjectID::Tomb, place + Vector3(0, 2, 0));
    // The difference is measured, not the marker's height, so it must be 1 m both on the floor and
    // after the fall.
    const auto height = [&]
    { return Find<TokensModel>()->Find("Tomb")->position.y - grave->GetTransform().Position().y; };
    for (const bool isFloorThere : {true, false})
    {
        if (!isFloorThere)
            Break(*floor);
        application.Run(1.5, slowFrame);
        EXPECT_NEAR(height(), 1, 0.01f) << isFloorThere;
    }
    EXPECT_NEAR(Gap(*grave->GetComponent<Resting>()), 0, 0.1f);
}

TEST_F(RestingThingsTest, WhatABarrelOrARockGivesHoversAboveTheGround)
{
    for (const Vector3& place : OpenPlaces(20, 0.3f))
        Break(*Put(WorldObjectID::loot_container_barrel_red, place));
    // With no empty cell left in the bag, what the rocks give has to lie in the world.
    while (const Ref<CellModel> cell = Find<InventoryModel>()->ItemsContainer().GetEmptyCell())
        cell->SetItem(Make("component_gear"));
    int rocks = 0;
    for (const auto& rock : application.Scenes().FindObjectsOfType<MinebleFractureObject>())
    {
        // The count rises only for rocks, as || stops at a wrong tag, so at most 60 are mined.
        if (rock->GetGameObject().Tag() != "Rock" || ++rocks > 60)
            continue;
        while (rock->ResourceValue() > 0)
            rock->OnToolHit({{}, {0, 0, 1}}, {}, {{Sundrift::ToolPurpose::BreakRocks, 6}});
    }
    application.Run(1.5, slowFrame);
    EXPECT_GT(Things().size(), 400u);
    for (const Ref<Resting>& thing : Things())
    {
        const Vector3 at = thing->GetTransform().Position();
        // Things lower than 0.3 m are not held to the gap; on the rest only the upper limit is
        // checked.
        const bool isAboveSea = at.y < 0.3f;
        EXPECT_TRUE(isAboveSea || Gap(*thing) < 0.1f)
            << thing->Name() << " at " << at.x << ", " << at.y << ", " << at.z;
    }
}

TEST_F(RestingThingsTest, AHeapComesDownWhenItsLowestThingIsTakenAndWhatSankComesUp)
{
    const std::vector<Vector3> places = OpenPlaces(5, 0.2f);
    std::vector<Ref<GameObject>> lowest, others;
    for (const Vector3& place : places)
        for (int i = 0; i < 3; ++i)
        {
            // Stones at 0.1, 0.42 and 0.74 m. The upper two of each heap go to others, so
            // others[0] and others[1] belong to the first place and others[2] to the second.
            const Ref<GameObject> thing =
                Put(WorldObjectID::pickup_stone, place + Vector3(0, 0.1f + 0.32f * float(i), 0));
            (i == 0 ? lowest : others).push_back(thing);
        }
    application.Run(11, slowFrame);
    EXPECT_GT(others[1]->GetTransform().Position().y, places[0].y + 0.55f);
    for (const Ref<GameObject>& thing : lowest)
        thing->GetComponent<ItemPickup>()->PickUp();
    others[0]->GetTransform().SetPosition(places[0] - Vector3(0, 7, 0));
    others[2]->GetTransform().SetPosition(places[1] - Vector3(0, 7, 0));
    // Its top is 8 m down, 1 m below the sunken stone, which must not settle on it but come up to
    // the ground.
    AddObjects(R"([{"name": "Rock deep in the ground", "BoxCollider": {"size": [2, 2, 2]}}])")
        .front()
        ->GetTransform()
        .SetPosition(places[1] - Vector3(0, 9, 0));
    application.Run(1.5, slowFrame);
    for (const Ref<GameObject>& thing : others)
    {
        const Vector3 at = thing->GetTransform().Position();
        EXPECT_NEAR(at.y - Ground(at.x, at.z), 0.2f, 0.25f);
    }
}

TEST_F(RestingThingsTest, NothingIsPutOntoARoofForLackOfRoom)
{
    const Vector3 place = OpenPlaces(1, 0.1f).front();
    // The two leave a slit 0.8 m wide around the place, from x = -0.4 to 0.4. The roof is 2 m up
    // and the cliff's top 6; the answer must stay within 0.5 m of the ground.
    AddObjects(R"([{"name": "House", "BoxCollider": {"center": [10.4, 0, 0], "size": [20, 4, 20]}},
        {"name": "Cliff", "BoxCollider": {"center": [-10.4, 0, 0], "size": [20, 12, 20]}}])");
    for (const char* const name : {"House", "Cliff"})
        application.Scenes().FindByName(name)->GetTransform().SetPosition(place);
    application.RunFrame();
    EXPECT_NEAR(RoomToLie(place, 0.6f).y, place.y, 0.5);
}
