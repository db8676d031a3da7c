/*
 * Sends news to the actions log and checks which messages the view then shows. The fixture
 * activates the controller, keeps the first active view of its id and shares the log and two items
 * with the tests. A test sends data through the log, lets game time pass with Run, and reads the
 * view back through the number of children and the label texts under "Content" and "Floatings".
 */
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/ui/Label.h"
#include "items/definitions/ItemData.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game;

namespace
{
class ResourceMessages : public CoreScene
{
protected:
    ResourceMessages()
    {
        // This has to come first: the next statement looks the view up with at(), which throws if
        // no view is active under that id.
        Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::ResourceMessagesController);
        view = Ref<Component>(&dynamic_cast<Component&>(
            *Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::ResourceMessages).at(0)));
        log = Find<Models::ActionsLogModel>();
        wood.Id = 1;
        wood.Icon = "wood";
        stone.Id = 2;
        stone.Icon = "stone";
    }
    // The texts in a part of the view.
    std::string Texts(const char* part) const
    {
        // A space follows each label, even one with an empty text, so a result of "" means that no
        // label was found at all.
        std::string text;
        for (const Ref<Label>& label :
             view->GetTransform().Find(part)->GetGameObject().GetComponentsInChildren<Label>())
            text += label->GetText() + " ";
        return text;
    }
    std::string Messages() const { return Texts("Content"); }
    std::string Floating() const { return Texts("Floatings"); }
    int Count() const { return view->GetTransform().Find("Content")->ChildCount(); }

    Ref<Component> view;
    Ref<Models::ActionsLogModel> log;
    ItemData wood, stone;
};
} // namespace

TEST_F(ResourceMessages, MoreOfTheSameJoinsTheMessageThatIsThere)
{
    log->SendMessage(MessageInventoryGatheredData{1, wood});
    application.Run(2.5);
    EXPECT_EQ(Count(), 1);
    EXPECT_EQ(Messages(), ""); // a single item has no number

    // The second piece of wood raises the number in the old message and floats a "+1" over it,
    // instead of adding a child.
    log->SendMessage(MessageInventoryGatheredData{1, wood});
    EXPECT_EQ(Count(), 1);
    EXPECT_EQ(Messages(), "x2 ");
    EXPECT_EQ(Floating(), "+1 ");
    log->SendMessage(MessageInventoryGatheredData{5, stone});
    EXPECT_EQ(Messages(), "x2 x5 ");

    application.Run(1.1);
    EXPECT_EQ(Floating(), "");
    // The wood message is 2.5 + 1.1 + 1.5 = 5.1 s old by now, though one that nothing joins is
    // gone after 4 s, as the end of this test shows.
    application.Run(1.5); // the pulse has made it stay longer
    EXPECT_EQ(Count(), 2);
    application.Run(2);
    EXPECT_EQ(Count(), 0);

    log->SendMessage(MessageInventoryGatheredData{1, wood}); // a new message counts from one
    EXPECT_EQ(Messages(), "");
    application.Run(2);
    EXPECT_EQ(Count(), 1);
    application.Run(2);
    EXPECT_EQ(Count(), 0);
}

TEST_F(ResourceMessages, EachKindOfNewsHasItsOwnMessage)
{
    // The second round must join the messages of the first, so each number doubles: 3 + 3 = 6, 2 +
    // 2 = 4, 10 + 10 = 20 and 4 + 4 = 8. The attention message adds no text.
    for (int round = 0; round < 2; ++round)
    {
        log->SendMessage(MessageInventoryCraftedData{3, wood});
        log->SendMessage(MessageInventoryDroppedData{2, wood});
        log->SendMessage(MessageAppendCoinData{10});
        log->SendMessage(MessageAppendBlueprintData{4});
        log->SendMessage(MessageInventoryAttentionData{wood});
        EXPECT_EQ(Messages(), round == 0 ? "+3 -2 x10 x4 " : "+6 -4 x20 x8 ");
    }
    // Only the second round floats its amounts, as the first had nothing to join. Coins join
    // without a floating text.
    EXPECT_EQ(Floating(), "+3 -2 +4 ");

    // A bonus counts into the message for gathering the same item, 1 + 2 = 3, and floats nothing.
    log->SendMessage(MessageInventoryGatheredData{1, stone});
    log->SendMessage(MessageInventoryGatheredBonusData{2, stone});
    EXPECT_EQ(Messages(), "+6 -4 x20 x8 x3 ");
    EXPECT_EQ(Floating(), "+3 -2 +4 ");
}

// A message ends with its animation, which must not start again when the layer is shown again.
TEST_F(ResourceMessages, AMessageLivesOnWhereItWasWhenItsLayerIsShownAgain)
{
    // The message is seen for 2 s, hidden for 10 s, and must end between 1 and 2 s after it is
    // back. If its time ran while hidden it would be gone at the first check, and if it started
    // anew it would still be there at the last.
    log->SendMessage(MessageInventoryGatheredData{1, wood});
    application.Run(2);
    Views::ViewsSystem::Instance()->SetVisibleLayer(LayerID::Base, false);
    application.Run(10);
    Views::ViewsSystem::Instance()->SetVisibleLayer(LayerID::Base, true);
    application.Run(1);
    EXPECT_EQ(Count(), 1);
    application.Run(1);
    EXPECT_EQ(Count(), 0);
}

TEST_F(ResourceMessages, ManyAtOnceStandBesideEachOtherOnTheScreen)
{
    std::vector<std::shared_ptr<ItemData>> items;
    for (int i = 0; i < 12; ++i)
    {
        items.push_back(Share<ItemData>());
        // The icon is the same for all twelve, so it is the id that keeps them from joining into
        // one message.
        items.back()->Id = 100 + i;
        items.back()->Icon = "wood";
        log->SendMessage(MessageInventoryGatheredData{1, *items.back()});
    }
    application.Run(0.5);
    const Transform& content = *view->GetTransform().Find("Content");
    // A set drops equal corners, so two messages at the same place would leave fewer than 12
    // entries.
    std::set<std::pair<float, float>> places;
    for (int i = 0; i < content.ChildCount(); ++i)
    {
        const Rect area = content.Child(i)->GetComponent<RectTransform>()->WorldRect();
        EXPECT_TRUE(area.y >= 0 && area.Max().y <= Screen::Current().Size().y && area.x >= 0);
        places.emplace(area.x, area.y);
    }
    EXPECT_EQ(places.size(), 12u);
}
