/*
 * Checks the story as it is laid out in the game's scenes and quest data: that stages lead on,
 * that places and objects can be reached, and that markers, messages and lasting changes appear
 * when they should. Tests on CoreScene load just the scenes they need, while those on WorldTest
 * play in a running world with a player. Many find the root object Quests, whose children are
 * quests with their stages below them, and switch stages through the quest models. Surroundings
 * and Present serve the search for objects that can't be taken, or can be taken through a wall.
 */
#include "base/village/crew/Crew.h"
#include "control/combat/IDamageable.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/look/RaycastManager.h"
#include "control/player/PlayerEventHandler.h"
#include "control/WorldTest.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/ids/LocalizationKeyID.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/camera/Camera.h"
#include "engine/math/Math.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneEvent.h"
#include "items/containers/InventoryModel.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/LootObject.h"
#include "persistence/StorageModel.h"
#include "quests/map/Quest.h"
#include "quests/puzzles/Mechanisms.h"
#include "quests/triggers/QuestTrigger.h"
#include "story/quests/data/QuestData.h"
#include "story/quests/notifications/QuestNotificationsModel.h"
#include "story/quests/QuestsModel.h"
#include "story/quests/SideQuestsModel.h"
#include "story/tutorial/TutorialModel.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/SpesialMessagesModel.h"
#include "world/activators/ObjectsActivator.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/Teleport.h"
#include "world/markers/TokensModel.h"
#include "world/time/GameTimeModel.h"

#include <set>

using namespace Game;
using namespace Game::QuestSystem;

// Follows the story from stage to stage: each must lead to the next one, and the player must be able to get there.
TEST_F(CoreScene, EachStageOfTheStoryLeadsOnAndCanBeReached)
{
    // Pairs of a quest's name and a stage's number for which some scene has a trigger. They are
    // gathered scene by scene and compared with the quest data only after both scenes were seen.
    std::set<std::pair<std::string, int>> leadsOn;
    std::set<std::string> inTheWorld;
    for (const char* scene : {"MainIsland", "Church"})
    {
        application.Scenes().Load(scene, LoadMode::Additive);
        application.Run(0.1);
        if (const Ref<GameObject> lock = application.Scenes().FindByName("Portal/Lock"))
            lock->SetActive(false); // as the story does
        Navigation& navigation = Navigation::Current();
        // Paths are only meaningful once the mesh has been built, and it is built over several
        // frames. The lock is switched off before this so that it isn't in the way.
        while (navigation.IsBuilding())
            application.RunFrame();
        const auto start =
            navigation.SamplePosition(application.Scenes().FindByName("Arrival/Start")->GetTransform().Position(), 5);
        const auto& roots = application.Scenes().Find(scene)->Roots();
        const auto found = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
        ASSERT_NE(found, roots.end());
        const Transform& quests = (*found)->GetTransform();
        for (int i = 0; i < quests.ChildCount(); ++i)
        {
            const Transform& stages = *quests.Child(i);
            const auto& data = *stages.GetGameObject().GetComponent<Map::Quest>()->Data();
            inTheWorld.insert(data.Name());
            // The loop below uses one index for the stage's object and for its data, so the counts
            // have to agree before it starts.
            ASSERT_EQ(stages.ChildCount(), static_cast<int>(data.stages.size())) << data.Name() << " in " << scene;
            for (int k = 0; k < stages.ChildCount(); ++k)
            {
                const GameObject& stage = stages.Child(k)->GetGameObject();
                const int number = data.stages[static_cast<std::size_t>(k)].num;
                // Objects and data must also be in the same order: the k-th child bears the number
                // of the k-th stage.
                EXPECT_EQ(stage.Name(), std::to_string(number)) << data.Name() << " in " << scene;
                for (const auto& trigger : stage.GetComponentsInChildren<Map::Triggers::QuestTriggerBase>(true))
                {
                    // Recorded before the triggers without a place are skipped, because those lead
                    // on as well.
                    leadsOn.emplace(data.Name(), number);
                    if (!trigger->GetGameObject().GetComponent<Collider>() || data.Name() == "Waterfall")
                        continue; // the trigger isn't a place, or the player swims there
                    const Vector3 place = trigger->GetTransform().Position();
                    NavMeshPath path;
                    // The trigger may hang above the ground or stand in a thing, so the path goes
                    // to the nearest point of the mesh within 6, or to the place itself if there
                    // is none.
                    navigation.CalculatePath(*start, navigation.SamplePosition(place, 6).value_or(place), path, true);
                    ASSERT_FALSE(path.corners.empty());
                    const Vector3 end = path.corners.back();
                    // A path that stops short of its goal still has corners, so what counts is how
                    // near the last one comes. The height is left out, since the player can
                    // trigger it from the ground below.
                    EXPECT_LT(std::hypot(end.x - place.x, end.z - place.z), 3.5f)
                        << "no way to " << data.Name() << ", " << number << ", " << trigger->Name();
                }
            }
        }
        // Unloaded before the next scene arrives, so that searches by name and the navigation deal
        // with one scene at a time.
        application.Scenes().Unload(application.Scenes().Find(scene));
        application.Run(0.1);
    }

    // The main quests: one for each level of the ship, which can grow only in the last stage of each.
    int chapter = 0;
    // Follows the chain of main quests from the first one until a quest has no next. The chapter
    // counts from 0.
    for (Ref<Data::QuestData> quest = Assets::Current().Find<Data::QuestData>("MainQuests/Wreck"); quest;
         quest = quest->NextQuest(), ++chapter)
    {
        EXPECT_TRUE(inTheWorld.contains(quest->Name())) << quest->Name();
        // Chapter 0 asks for level 1 and chapter 10 for level 11. The last, chapter 11, would give
        // 12 and is held at 11.
        EXPECT_EQ(quest->TargetShipLevel(), std::min(chapter + 1, 11)) << quest->Name();
        for (const Data::StageData& stage : quest->stages)
        {
            const bool isLast = &stage == &quest->stages.back();
            // Each stage needs a trigger, except the last stage of chapter 11, where the story
            // ends: it must have none.
            EXPECT_EQ(leadsOn.contains({quest->Name(), stage.num}), !isLast || chapter < 11)
                << quest->Name() << ", " << stage.num;
            // In chapter 0 the ship may grow in any stage, in chapters 1 to 10 only in the last
            // one, and in chapter 11 not at all.
            EXPECT_EQ(stage.canUpgradeShelter, chapter == 0 || (isLast && chapter < 11))
                << quest->Name() << ", " << stage.num;
        }
    }
    EXPECT_EQ(chapter, 12);
}

TEST_F(CoreScene, WhatTheStoryLeavesBehindIsThereFromThenOn)
{
    // Pairs the object that is activated by the story with something that can be seen in the world
    // as its result.
    const struct
    {
        const char *what, *sign;
    } cases[] = {
        {"Light of the lighthouse", "Landmarks/Lighthouse/Night/Lamp"},
        {"Kraken is dead", "Story places/Treasure of the kraken"},
        {"Cage is open", "Story places/Cage/Doorway/Open door"},
    };
    // A sign counts as there when the search by its path finds it.
    const auto expectSigns = [&](bool areThere)
    {
        for (const auto& [what, sign] : cases)
            EXPECT_EQ(static_cast<bool>(application.Scenes().FindByName(sign)), areThere) << sign;
    };
    // Used before and after the restart. The clock is set each time, as a new run doesn't start at
    // this hour and the lamp would be missing for that reason alone.
    const auto goToIsland = [&]
    {
        application.Scenes().Load("MainIsland", LoadMode::Additive);
        application.Run(0.1);
        const auto clock = Find<Models::GameTimeModel>();
        clock->SetEnviroTicks(clock->GetHourTicks(23)); // as the lighthouse shines at night
        application.Run(0.1);
    };
    goToIsland();
    expectSigns(false);
    for (const auto& [what, sign] : cases)
        application.Scenes().FindByName(what)->GetComponent<ObjectsActivator>()->Activate(false);
    application.RunFrame();
    expectSigns(true);
    // Saves and starts anew without activating anything again, so the signs checked at the end can
    // only come from the save.
    Find<Core::Storage::StorageModel>()->SaveChanged();
    Restart();
    goToIsland();
    expectSigns(true);
}

// The stage shows the wolves right after the scene.
TEST_F(CoreScene, TheWolvesOfTheOldTownStayWhereTheirSceneEnds)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
    ASSERT_NE(quests, roots.end());
    const auto find = [&](const std::string& name) { return (*quests)->GetTransform().Find("Wheel/" + name); };
    const auto director = find("20")->GetComponent<TimelineDirector>();
    // Puts the scene's last moment on show without playing it: the time is set just short of the
    // end, and Evaluate applies the pose.
    director->SetTime(director->Duration() - 0.001);
    director->Evaluate();
    // The wolves of the scene in stage 20 and those of stage 30 are different objects. The player
    // sees one vanish and the other appear, so they must match.
    for (const auto& [actor, wolf] : {std::pair("20/House/Wolf", "30/Wolf"), std::pair("20/House 2/Wolf", "30/Wolf 2")})
    {
        const Transform& left = *find(actor);
        const Transform& stands = *find(wolf);
        EXPECT_LT(Math::Distance(left.Position(), stands.Position()), 0.05f) << wolf;
        // The directions may differ by about 2.5 degrees at most, as the cosine of that is 0.999.
        EXPECT_GT(glm::dot(left.Forward(), stands.Forward()), 0.999f) << wolf;
    }
}

namespace
{
// An object to take and its surroundings, with a player who tries to take it from every place around it.
class Surroundings
{
public:
    // The object needs a collider, whose middle serves as the point to look at. The floors must be
    // found first, since FindRoom only marks places that are in the list.
    explicit Surroundings(GameObject& thing)
        : _thing(thing),
          _middle(thing.GetComponent<Collider>()->GetBounds().center)
    {
        // A grid of columns in a square of 11.2 metres around the object, 0.4 apart, so about 29
        // on each side. Each ray starts 6 above the object's middle.
        for (float x = -reach; x <= reach; x += step)
            for (float z = -reach; z <= reach; z += step)
                FindFloors(_middle + Vector3(x, 6, z));
        FindRoom();
    }

    const GameObject& Thing() const { return *_thing; }
    // Casts anew with each call, so the answer follows the state of the world, such as a door that
    // was opened since this was built. It moves the player and the camera.
    bool IsTaken() const
    {
        return std::ranges::any_of(_places, [this](const Place& place) { return IsTakenFrom(place.feet); });
    }
    bool IsTakenFromOutside() const
    {
        // Without a closed room there is no outside, and the answer is no without any search.
        return _isClosed &&
               std::ranges::any_of(
                   _places, [this](const Place& place) { return !place.isInside && IsTakenFrom(place.feet); });
    }

private:
    static constexpr float step = 0.4f, reach = 5.6f; // metres
    struct Place
    {
        Vector3 feet;
        bool isInside = false;
    };

    // Whether nothing but the object itself lies between two points. The object has to be let
    // through, as its own collider surrounds the middle that is looked at.
    bool IsFree(const Vector3& from, const Vector3& to) const
    {
        const auto hits =
            Physics::RaycastAll({from, to - from}, glm::distance(from, to), Layers::Visible, Triggers::Ignore);
        return std::ranges::all_of(
            hits, [this](const RaycastHit& hit) { return hit.collider->GetGameObject() == _thing; });
    }
    // All places where a player can stand, including roofs.
    void FindFloors(const Vector3& top)
    {
        // Takes every hit on the way down and not just the first, so a roof and the floor below it
        // both count. The ray ends 4 below the object's middle.
        for (const RaycastHit& floor : Physics::RaycastAll({top, -Math::Up}, 10, Layers::Visible, Triggers::Ignore))
        {
            const Vector3 feet = floor.point + Vector3(0, 0.03f, 0);
            // A normal with y above 0.5 means a slope of less than 60 degrees. The capsule then
            // needs room from 0.15 to 1.75 above the feet, so small bumps on the ground don't rule
            // a place out.
            if (floor.normal.y > 0.5f &&
                Physics::OverlapCapsule(
                    feet + Math::Up * 0.4f, feet + Math::Up * 1.5f, 0.25f, Layers::Visible, Triggers::Ignore)
                    .empty())
                _places.push_back({feet});
        }
    }
    // Marks all places that the player can get to by walking, jumping and falling from where the object is seen.
    void FindRoom()
    {
        // A flood fill: places that were reached but not yet looked at wait here. A place is
        // marked when it enters the list, so it enters only once and the loop ends.
        std::vector<Vector3> open;
        const auto enter = [&](Place& place)
        {
            place.isInside = true;
            open.push_back(place.feet);
        };
        const auto isNear = [](const Vector3& a, const Vector3& b, float distance)
        { return std::hypot(a.x - b.x, a.z - b.z) < distance; };
        // Begins with the places right beside the object, within 1.2 sideways and 1.6 in height,
        // from which the object can be seen at a height of 1 above the feet.
        for (Place& place : _places)
            if (isNear(place.feet, _middle, 1.2f) && std::abs(place.feet.y - _middle.y) < 1.6f &&
                IsFree(place.feet + Math::Up, _middle))
                enter(place);
        std::size_t size = 0;
        for (; !open.empty(); ++size)
        {
            const Vector3 here = open.back();
            open.pop_back();
            // Beyond 5.2 from the middle, one step from the edge of the grid, the fill could go on
            // outside. The room then counts as open, and _isClosed keeps its value of false.
            if (std::max(std::abs(here.x - _middle.x), std::abs(here.z - _middle.z)) > reach - step)
                return; // the places lead out of the surroundings
            for (Place& next : _places)
            {
                // Looks across half a metre above the higher of the two places, so a step or ledge
                // between them doesn't block the way but a wall does.
                const float height = std::max(here.y, next.feet.y) + 0.5f;
                // 2.1 steps are 0.84 metres, which reaches two places further in the grid and so
                // gets past a single blocked one. He can climb less than 1 metre but fall from any
                // height.
                if (!next.isInside && isNear(next.feet, here, 2.1f * step) && next.feet.y - here.y < 1 &&
                    IsFree({here.x, height, here.z}, {next.feet.x, height, next.feet.z}))
                    enter(next);
            }
        }
        _isClosed = size > 12; // a smaller room is just a gap between things
    }
    // Tries views at the object, past it on both sides, and over it.
    bool IsTakenFrom(const Vector3& feet) const
    {
        const auto player = Core::Model<Sundrift::PlayerEventHandler>();
        const auto eyes = player->GetComponent<RaycastManager>();
        Transform& camera = Camera::Main()->GetTransform();
        // From a point 1 above the feet to the object's middle. Places that are too far are
        // dropped here, before the costly search through the views.
        const Vector3 way = _middle - feet - Math::Up;
        if (constexpr float armsReach = 4; glm::length(way) > armsReach)
            return false;
        player->GetTransform().SetPosition(feet);
        // 13 headings times 7 tilts, so up to 91 views from each place.
        for (int aside = -90; aside <= 90; aside += 15)
            for (int down = -60; down <= 60; down += 20)
            {
                // A heading of 0 looks along z, hence atan2 of x and z. The offset aside is added
                // to the heading that faces the object.
                camera.SetRotation(Math::FromEuler(
                    static_cast<float>(down), glm::degrees(std::atan2(way.x, way.z)) + static_cast<float>(aside), 0));
                // Behind and above the player, over his shoulder. The camera can therefore be on
                // the other side of a wall from his feet, which is how things might be taken
                // through one.
                camera.SetPosition(feet + Math::Up + camera.Rotation() * Vector3(0.7f, 1, -5)); // as in play
                eyes->Update();
                eyes->Update(); // a tool's longer reach only lasts for the first one
                const auto look = player->RaycastData.Value();
                if (look && look->HitObject() == _thing)
                    return true;
            }
        return false;
    }

    Ref<GameObject> _thing;
    Vector3 _middle;
    std::vector<Place> _places;
    // Stays false until FindRoom has seen the fill end inside the grid with enough places.
    bool _isClosed = false;
};

// Keeps an object active while this exists, whatever stage or place it belongs to.
class Present
{
public:
    explicit Present(const GameObject& object)
    {
        // Walks up from the object to its root and notes only what is switched off itself.
        // Inserting at the front puts the outermost object first.
        for (Ref<Transform> above = &object.GetTransform(); above; above = above->Parent())
            if (!above->GetGameObject().IsActiveSelf())
                _woken.insert(_woken.begin(), above->GetGameObject()); // quests switch their stages on arrival
        SetActive(true);
    }
    // Switches off exactly those that the constructor woke, so objects that were active before
    // remain so.
    ~Present() { SetActive(false); }

private:
    void SetActive(bool isActive) const
    {
        for (const Ref<GameObject>& object : _woken)
            object->SetActive(isActive);
    }
    std::vector<Ref<GameObject>> _woken;
};
} // namespace

// Objects of the story, medallions and chests.
TEST_F(CoreScene, StoryItemsAndChestsCanBeTakenButNotThroughWalls)
{
    for (const char* scene : {"MainIsland", "Church", "Waterfall"})
    {
        application.Scenes().Load(scene, LoadMode::Additive);
        application.Run(0.5);
        std::vector<Ref<GameObject>> things;
        for (const auto& root : application.Scenes().Find(scene)->Roots())
        {
            // Searches inactive objects too, as most stages are switched off. Teleports share the
            // base class but aren't things to take.
            for (const auto& thing : root->GetComponentsInChildren<ItemsRelatedInteractableBase>(true))
                if (!thing->GetComponent<Teleport>())
                    things.emplace_back(thing->GetGameObject());
            for (const auto& chest : root->GetComponentsInChildren<LootObject>(true))
                things.emplace_back(chest->GetGameObject());
        }
        std::vector<Surroundings> surroundings;
        for (const Ref<GameObject>& thing : things)
        {
            SCOPED_TRACE(thing->Name() + " in " + scene);
            const auto cursor = thing->GetComponent<CursorIdentifier>();
            EXPECT_TRUE(cursor && cursor->CursorID() != CursorID::None) << "it can't be used";
            // Surroundings reads the bounds of the collider, so a thing without one is reported
            // and skipped, and the others are still checked.
            if (!thing->GetComponent<Collider>())
            {
                ADD_FAILURE() << "it can't be looked at";
                continue;
            }
            // Lasts for this round of the loop only, so things from different stages aren't in
            // each other's way.
            const Present present(*thing);
            // Checked while the puzzles' doors are still shut; an open door would make its room
            // part of the outside.
            EXPECT_FALSE(surroundings.emplace_back(*thing).IsTakenFromOutside());
        }
        // Brings the triggers that aren't yet in the needed state into it with a blow, so that the
        // doors open. What lies behind them must be within reach from here on.
        for (const auto& door : application.Scenes().FindObjectsOfType<Puzzles::TriggeredDoorWithChest>())
            for (const auto& button : door->TriggerSettings())
                if (button.trigger->IsActive() != button.neededActiveState)
                    button.trigger->GetComponent<IDamageable>()->Damage(1, {});
        // A second pass with the same places, but with new casts through the opened doors. The
        // things are woken again, because the Present of the first pass has ended.
        for (const Surroundings& around : surroundings)
        {
            const Present present(around.Thing());
            EXPECT_TRUE(around.IsTaken()) << around.Thing().Name() << " in " << scene;
        }
        application.Scenes().Unload(application.Scenes().Find(scene));
        application.Run(0.1);
    }
}

// The figure that stays at home takes his place where he stands, as soon as the player looks away.
TEST_F(WorldTest, AFreedFriendWalksHomeAndStaysThere)
{
    const auto crew = Find<Models::CrewModel>();
    const auto root = [this](const char* name) -> const Transform&
    {
        const auto& roots = application.Scenes().Find("MainIsland")->Roots();
        return (*std::ranges::find_if(roots, [&](const auto& root) { return root->Name() == name; }))->GetTransform();
    };
    // The y of the direction is dropped, so he looks level whatever the difference in height.
    const auto look = [&](const Vector3& way)
    {
        player->SetRotation(Math::LookRotation(way * Vector3(1, 0, 1)));
        Find<Vantor3D::CameraSettings>()->LookAhead();
    };
    // The prisoner in the cage and the friend who walks off are two objects. They must be in
    // nearly the same place when one replaces the other.
    const Vector3 prisoner = root("Story places").Find("Cage/Prisoner")->Position();
    EXPECT_LT(glm::distance(root("Quests").Find("Rescue/10/Friend")->Position(), prisoner), 0.5f)
        << "he leaps out of his cage";
    for (const auto& [place, who] : {std::pair("Rescue/10", "JumpPirate"), std::pair("PirateOnTree/30", "TreeMan")})
    {
        SCOPED_TRACE(who);
        const Ref<GameObject> stage = root("Quests").Find(place)->GetGameObject();
        const Transform& friendly = *stage->GetTransform().Find("Friend");
        const Vector3 home = root("Crew").Find("Home of " + std::string(who) + "/" + who)->Position();
        // 10 metres from the friend's home, as 6 and 8 give, on the nearest walkable point. Here
        // the player can watch the place while the friend walks to it.
        player->SetPosition(*Navigation::Current().SamplePosition(home + Vector3(6, 0, 8), 6));
        look(home - Place());
        // Calls the method by its name, the way the stage's data does.
        BoundCall{stage, "NPCSendOnBase", "Send", {}}();
        const auto away = [&] { return glm::distance(friendly.Position(), home); };
        // At most 100 rounds of 2 seconds. In each he must come more than a metre further or
        // arrive, so the test stops early at the spot where he is stuck.
        for (int second = 0; second < 200 && away() > 0.1f; second += 2) // animals may stop him for a moment
        {
            const Vector3 before = friendly.Position();
            application.Run(2, slowFrame);
            ASSERT_TRUE(glm::distance(friendly.Position(), before) > 1 || away() < 0.1f)
                << "he stands at " << testing::PrintToString(friendly.Position());
            // While the player watches, the journey mustn't be cut short by putting the friend at
            // his goal.
            ASSERT_TRUE(crew->AnyMemberInTravel()) << "he vanishes " << away() << " m from his place";
        }
        // The direction from the home to the player, which turns his back on it. Only now may the
        // figure at home take over, and the journey ends.
        look(Place() - home);
        application.Run(3, slowFrame);
        EXPECT_FALSE(crew->AnyMemberInTravel());
    }
}

TEST_F(CoreScene, AStageInTheChurchShowsAWayEvenWithoutTheKey)
{
    Find<Models::TutorialModel>()->CompleteTutorial();
    application.Scenes().Load("Church", LoadMode::Additive);
    application.Run(0.1);
    const auto quests = Find<Models::QuestsModel>();
    const Ref<Data::QuestData> anchor = quests->GetQuest(70);
    // The player gets no key in this test, so a stage that only marks what lies behind the locked
    // way would show nothing.
    for (const Data::StageData& stage : anchor->stages)
    {
        quests->ActivateQuest(anchor, stage.num);
        application.Run(0.5);
        EXPECT_FALSE(Find<Models::TokensModel>()->Tokens().empty()) << stage.num;
    }
}

// The hill above the mine can be climbed.
TEST_F(WorldTest, FromOutsideTheMarkerShowsTheMouthOfTheMineAndInsideTheFallenRock)
{
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
    const Ref<Transform> stage = (*quests)->GetTransform().Find("Compass/10");
    Find<Models::QuestsModel>()->ActivateQuest(Find<Models::QuestsModel>()->GetQuest(80), 10);
    // Joins the names of the marks that are on. Comparing with a single name therefore also proves
    // that the other mark is off.
    const auto marked = [&](const Vector3& place)
    {
        player->GetTransform().SetPosition(place);
        application.Run(0.5);
        std::string names;
        for (const char* const mark : {"Mouth", "Fallen rock/Mark"})
            if (stage->Find(mark)->GetGameObject().IsActiveInHierarchy())
                names += mark;
        return names;
    };
    EXPECT_EQ(marked({0, 6, 42}), "Mouth");
    EXPECT_EQ(marked({10.5f, 6.1f, 44}), "Fallen rock/Mark");
    // About 9 metres to the side of the place before but 14 higher, so the choice can't rest on
    // the distance along the ground alone.
    EXPECT_EQ(marked({13.6f, 20, 35.4f}), "Mouth"); // on the hill
}

TEST_F(CoreScene, ThePirateLeapsOutOfReachOfBlowsAtHisPalm)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
    const Ref<Transform> quest = (*quests)->GetTransform().Find("PirateOnTree");
    // Both the quest and its stage are switched on by hand, then the time lets his leaps begin.
    quest->GetGameObject().SetActive(true);
    quest->Find("30")->GetGameObject().SetActive(true);
    application.Run(2.5);
    // The blow's reach, half the trunk's width and the player's own radius add up to 4.3, which is
    // how far a blow at the palm can come on its far side.
    constexpr float longestBlow = 3.5f, trunk = 0.5f, player = 0.3f;
    const Vector3 palm = quest->Find("20/Trunk")->Position();
    for (const char* const pirate : {"30/Palm/Jumps", "30/Friend"})
    {
        const Vector3 away = quest->Find(pirate)->Position() - palm;
        EXPECT_GT(std::hypot(away.x, away.z), longestBlow + trunk + player) << pirate;
    }
}

TEST_F(CoreScene, ThePrisonerHasAMarkerUntilHeIsFreeWhetherOrNotTheStoryAsksForHim)
{
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    const auto& tokens = Find<Models::TokensModel>()->Tokens();
    // Gives one word for each marker of a person, so the comparisons below also notice a second
    // one.
    const auto marks = [&]
    {
        std::string marks;
        for (const TokenData& token : tokens)
            if (Find<Models::TokensModel>()->Config(token).sprite == "people")
                marks += token.IsAside() ? "aside " : "story's ";
        return marks;
    };
    const auto rescue = Assets::Current().Find<Data::QuestData>("SideQuests/Rescue");
    EXPECT_EQ(marks(), "");
    Find<Models::SideQuestsModel>()->ActivateQuest(rescue);
    EXPECT_EQ(marks(), "aside ");
    // When the main story asks for the same man, its marker replaces the one of the side quest and
    // doesn't join it.
    Find<Models::QuestsModel>()->ActivateQuest(Assets::Current().Find<Data::QuestData>("MainQuests/Crew"), 10);
    EXPECT_EQ(marks(), "story's ");
    // The later stage of the rescue removes the marker, though the main quest is still at the
    // stage that asked for him.
    Find<Models::SideQuestsModel>()->ActivateStage(rescue, 20);
    EXPECT_EQ(marks(), "");
}

TEST_F(WorldTest, TheFreedPrisonerIsToldBeforeTheTaskThatFollowsFromIt)
{
    const auto& roots = application.Scenes().Find("MainIsland")->Roots();
    const auto quests = std::ranges::find_if(roots, [](const auto& root) { return root->Name() == "Quests"; });
    const Transform& places = (*quests)->GetTransform();
    Find<Models::QuestsModel>()->ActivateQuest(Assets::Current().Find<Data::QuestData>("MainQuests/Crew"), 10);
    application.Run(10);
    const auto line = [&] { return Find<Models::QuestNotificationsModel>()->Message(); };
    const auto text = [&](LocalizationKeyID key) { return Find<Models::LocalizationModel>()->GetString(key); };
    // The sound may have been heard before, at the start of the quest, so only the increase is
    // checked.
    const auto heard = Heard("ObjectiveCompleate");
    places.Find("Rescue/10")->GetComponent<Map::Triggers::QuestTrigger>()->ActivateTrigger();
    application.Run(0.1);
    // The good news comes first, with a single sound. After 3 more seconds the line must have
    // moved on to the next task of the main quest.
    EXPECT_EQ(line(), text(LocalizationKeyID::Quest_Optional_Rescue_Complete));
    EXPECT_EQ(Heard("ObjectiveCompleate"), heard + 1);
    application.Run(3);
    EXPECT_THAT(line(), testing::StartsWith(text(LocalizationKeyID::Quest_UpgradeShip)));

    const Ref<Transform> palm = places.Find("PirateOnTree/20/Trunk");
    palm->GetComponent<IDamageable>()->Damage(1, {});
    EXPECT_EQ(Heard("WoodHit"), 1);
}

TEST_F(WorldTest, TheBeaconsTaskNamesTheFuelThatIsMissing)
{
    const auto line = Find<Models::QuestNotificationsModel>();
    const auto begin = [&](const char* quest, int stage)
    {
        Find<Models::QuestsModel>()->ActivateQuest(Assets::Current().Find<Data::QuestData>(quest), stage);
        application.Run(6); // he reads the task first
    };
    // The text counts what the player has, so he must start with nothing.
    Find<Models::InventoryModel>()->ItemsContainer().RemoveAllItems();
    begin("MainQuests/Light", 20);
    // The line names the first fuel that is still missing: fat, then cloth. Once the wood is there
    // as well, it turns into the call to light the fire.
    EXPECT_THAT(line->Message(), testing::StartsWith("Animal fat 0/2. Hunt bears"));
    Find<Models::InventoryOperationsModel>()->AddItemToPlayer("resource_animal_fat", 2);
    EXPECT_THAT(line->Message(), testing::StartsWith("Cloth 0/1. "));
    Find<Models::InventoryOperationsModel>()->AddItemToPlayer("resource_cloth", 1);
    Find<Models::InventoryOperationsModel>()->AddItemToPlayer("resource_fuel_wood", 5);
    EXPECT_EQ(line->Message(), "Light the fire");
    begin("MainQuests/Sea", 10);
    EXPECT_EQ(line->Message(), "Defeat the kraken") << "the cannon's powder is only a help";
}

TEST_F(WorldTest, WhoComesToTheDockWithARodHearsOnceThatAQuestBegins)
{
    Find<Models::InventoryOperationsModel>()->AddItemToPlayer("tool_fishing_rod", 1);
    player->SetPosition({8, 1.2f, -143});
    application.Run(1);
    // He stands at the dock for a whole second, yet the quest may begin, and be heard, only once.
    EXPECT_EQ(Heard("ObjectiveCompleate"), 1);
}

TEST_F(WorldTest, AFishThatWasGrilledInACaveCountsAtHome)
{
    const auto quests = Find<Models::SideQuestsModel>();
    const auto quest = Assets::Current().Find<Data::QuestData>("SideQuests/RealFish");
    quests->ActivateQuest(quest);
    // Goes straight to the stage in which the fish counts, without playing the earlier ones.
    quests->ActivateStage(quest, 50);
    const auto goTo = [&](EnvironmentSceneID place)
    {
        scenes->TransitionToEnvironment(place, true);
        WaitUntilLoaded();
        application.Run(0.5);
    };
    goTo(EnvironmentSceneID::Waterfall);
    // The fish is received while the island and its objects aren't loaded. The quest must find out
    // about it on the return.
    Find<Models::InventoryOperationsModel>()->AddItemToPlayer("food_fish_coocked", 1);
    goTo(EnvironmentSceneID::MainIsland);
    EXPECT_TRUE(quests->IsQuestCompleated(quest));
}

TEST_F(CoreScene, TheCastlesDoorNamesItsSkullsUntilTheyHaveOpenedIt)
{
    // Listens to the messages as they are sent and keeps their lower text. It is an Object so that
    // it can be added to the event.
    struct Reader : Object
    {
        void Read(const std::shared_ptr<RecivedItemMessageData>& message) { read.push_back(message->BottomText); }
        std::vector<std::string> read;
    } reader;
    application.Scenes().Load("MainIsland", LoadMode::Additive);
    application.Run(0.1);
    Find<Models::SpesialMessagesModel>()->OnRecivedItem.Add(&reader, &Reader::Read);
    const auto player = Find<Sundrift::PlayerEventHandler>();
    const Transform& castle = application.Scenes().FindByName("Story places/Castle")->GetTransform();
    const Transform& door = *castle.Find("Door");
    // Each visit starts from a spot away from the door, so that the player really enters the place
    // anew. The wait there outlasts the pause between two messages.
    const auto comeTo = [&](const Vector3& place)
    {
        player->SetPosition(door.TransformPoint({7, 0.1f, 4}));
        application.Run(61); // whoever tries the skulls isn't told again each time that he passes
        player->SetPosition(place);
        application.Run(0.3);
    };
    const auto comeBeforeIt = [&] { comeTo(door.TransformPoint({0, 0.1f, 1.5f})); };
    const std::string text = Find<Models::LocalizationModel>()->GetString(LocalizationKeyID::Puzzle_BurningTorches);
    comeBeforeIt();
    EXPECT_EQ(reader.read, std::vector{text});
    for (const char* const skull : {"Skull west", "Skull at the gate", "Skull east"})
    {
        // Cleared for each skull, so exactly one message must come from this visit. After the loop
        // the text of the last one is still in the list.
        reader.read.clear();
        comeTo(castle.Find(skull)->TransformPoint({0, 0.1f, 1.5f}));
        EXPECT_EQ(reader.read, std::vector{text}) << skull;
    }
    // The player hits the skulls as the first inscription explained.
    for (const char* const skull : {"Skull west", "Skull at the gate", "Skull east"})
        castle.Find(skull)->GetComponent<IDamageable>()->Damage(1, {});
    comeBeforeIt();
    // One text is left from the last skull and one is new: the blow at all three hasn't opened the
    // door, so it still explains itself.
    EXPECT_EQ(reader.read.size(), 2u);
    // A second blow at the middle skull solves the puzzle. The next visit brings no message, and
    // the count stays at 2.
    castle.Find("Skull at the gate")->GetComponent<IDamageable>()->Damage(1, {});
    comeBeforeIt();
    EXPECT_EQ(reader.read.size(), 2u);
}
