/*
 * Checks the rims that point out trees, coconuts, bags, banana plants and stones to the player. A
 * test starts one outline controller by its ID, switches the matching model on with Select where
 * the controller waits for that, and counts the things that carry a guide outline. It then removes
 * or adds things, or ends the controller, and counts again.
 */
#include "control/WorldTest.h"
#include "core/ids/ControllerID.h"
#include "core/ids/WorldObjectID.h"
#include "engine/object/Types.h"
#include "engine/render/Outline.h"
#include "story/tutorial/OutLineModels.h"
#include "world/markers/TokenTarget.h"
#include "world/mineables/MinebleElementsModel.h"
#include "world/mineables/MinebleFractureObject.h"
#include "world/objects/WorldObjectCreator.h"
#include "world/objects/WorldObjectsModel.h"

using namespace Game;
using namespace Game::Models;

namespace
{
// Nothing in the game uses these outlines yet.
class TutorialOutlines : public WorldTest
{
protected:
    void Begin(ControllerID id)
    {
        // Activation goes before Startup, and the short run gives the controller time to put its
        // outlines on before a test counts them.
        const auto system = Find<Core::Controllers::ControllersSystem>();
        system->Activation(id);
        system->Startup(id);
        application.Run(0.1);
    }
    void End(ControllerID id)
    {
        Find<Core::Controllers::ControllersSystem>()->Deactivation(id);
        application.Run(0.1);
    }
    // The things that the guide has outlined, without those that the player looks at.
    template <class T>
    std::vector<Ref<T>> Outlined() const
    {
        std::vector<Ref<T>> things;
        // The kind of outline is told by its type name, so other outlines don't count. A thing
        // that carried two guide outlines would be listed twice.
        for (const auto& outline : application.Scenes().FindObjectsOfType<Outline>())
            if (std::string_view(Types::Of(*outline).name) == "GuideOutline")
                if (const auto thing = outline->GetGameObject().GetComponentInParent<T>())
                    things.push_back(thing);
        return things;
    }
    WorldObjectModel& Put(WorldObjectID kind) const
    {
        // The spot is the same for each call, one unit up and three along z from Place(), so
        // things put down one after another start in the same place.
        return Find<WorldObjectCreator>()->Create(kind, Place() + Vector3(0, 1, 3), {});
    }
    void Take(WorldObjectModel& thing)
    {
        // Delete leaves the object itself standing, so it is destroyed in a second step. The
        // reference must not be used after this call.
        thing.Delete();
        Destroy(thing.GetGameObject());
        application.Run(0.1);
    }
};
} // namespace

TEST_F(TutorialOutlines, AFelledTreeGivesItsRimToTheNext)
{
    // This controller outlines trees as soon as it starts, unlike the one for coconuts, which
    // waits for Select.
    Begin(ControllerID::OutLineMineableTreeController);
    const auto first = Outlined<MinebleElement>();
    ASSERT_FALSE(first.empty());
    MinebleFractureObject& tree = *first.front()->MinableFractures().front();
    const std::size_t looks = tree.GetRenderers().size();
    // A tree without any resource left must lose its rim to others. Elements are compared by
    // identity, because the list found after the run is a new one.
    tree.SetResourceValue(0);
    application.Run(0.1);
    const auto next = Outlined<MinebleElement>();
    ASSERT_FALSE(next.empty());
    for (const auto& element : next)
        EXPECT_NE(element.Identity(), first.front().Identity());
    EXPECT_EQ(tree.GetRenderers().size(), looks) << "the tree's own list stays whole";
    // One coconut in the world is enough to end the search for trees, though there are still trees
    // that could be outlined.
    Put(WorldObjectID::food_coconut);
    application.Run(0.1);
    EXPECT_TRUE(Outlined<MinebleElement>().empty());
}

TEST_F(TutorialOutlines, ATakenCoconutLosesItsRim)
{
    Put(WorldObjectID::food_coconut);
    Put(WorldObjectID::food_coconut);
    Begin(ControllerID::OutLineCoconutController);
    EXPECT_TRUE(Outlined<WorldObjectModel>().empty());
    // Two coconuts were put down, yet just one gets the rim. A third that is created while the
    // model is selected gets its own at once, which makes 2, and taking it away leaves 1.
    Find<OutLineCoconutModel>()->Select();
    application.Run(0.1);
    EXPECT_EQ(Outlined<WorldObjectModel>().size(), 1u);
    WorldObjectModel& third = Put(WorldObjectID::food_coconut);
    EXPECT_EQ(Outlined<WorldObjectModel>().size(), 2u);
    Take(third);
    EXPECT_EQ(Outlined<WorldObjectModel>().size(), 1u);
    Find<OutLineCoconutModel>()->Deselect();
    application.Run(0.1);
    EXPECT_TRUE(Outlined<WorldObjectModel>().empty());
}

TEST_F(TutorialOutlines, ABagHasAMarkerToo)
{
    Begin(ControllerID::OutLineBagPickupController);
    // Select comes before there is a bag, so the controller has to notice the bag when it is
    // created.
    Find<OutLineBagPickupModel>()->Select();
    WorldObjectModel& bag = Put(WorldObjectID::Bag_Pickup);
    application.Run(0.1);
    EXPECT_EQ(Outlined<WorldObjectModel>().size(), 1u);
    const auto marker = bag.GetComponent<TokenTarget>();
    ASSERT_TRUE(marker && marker->IsEnabled());
    // The object outlives Delete, so marker and rim don't vanish with it: the marker has to be
    // switched off and the outline taken away.
    bag.Delete(); // as when the bag returns to its pool
    application.Run(0.1);
    EXPECT_FALSE(marker->IsEnabled());
    EXPECT_TRUE(Outlined<WorldObjectModel>().empty());
}

TEST_F(TutorialOutlines, AllBananaPlantsHaveARimWhileTheyAreAskedFor)
{
    // The expected number comes from the world's own register, so the test holds when plants are
    // added to the scene. More than five of them make sure that "all" differs from "the nearest".
    const std::size_t plants =
        Find<WorldObjectsModel>()->CreatedWorldObjectsModels[WorldObjectID::pickup_banana_tree].size();
    EXPECT_GT(plants, 5u);
    Begin(ControllerID::OutLineBananaController);
    Find<OutLineBanana>()->Select();
    EXPECT_EQ(Outlined<WorldObjectModel>().size(), plants);
    // Ending the controller must clear the rims by itself, for Deselect isn't called here.
    End(ControllerID::OutLineBananaController);
    EXPECT_TRUE(Outlined<WorldObjectModel>().empty());
}

TEST_F(TutorialOutlines, TheNearestStoneHasARimWhileItIsAskedFor)
{
    Begin(ControllerID::OutLineMineableStoneController);
    const auto stones = Outlined<MinebleElement>();
    ASSERT_FALSE(stones.empty());
    EXPECT_EQ(stones.front()->OutLineMinableObjectID(), OutLineMinableObjectID::Stone);
    End(ControllerID::OutLineMineableStoneController);
    EXPECT_TRUE(Outlined<MinebleElement>().empty());
}
