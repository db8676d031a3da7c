/*
 * Checks three small parts of the interface: a control that acts after being held, tooltips found
 * by item name, and the count of free citizens. The first test builds its own canvas and sends
 * finger events to it, while the others use views and models of the core scene.
 */
#include "core/ids/LocalizationKeyID.h"
#include "core/ids/ViewConfigID.h"
#include "ui/hud/Hold.h"

#include "base/village/VillageBuildingModel.h"
#include "core/CoreScene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/localization/TooltipModel.h"
#include "ui/views/ViewsSystem.h"

using namespace Game::Models;
using enum WindowEvent::Kind;

TEST_F(CoreScene, AHeldControlActsOnceItWasHeldLongEnough)
{
    AddObjects(R"([{"name": "Canvas", "RectTransform": {}, "Canvas": {"sortOrder": 9}, "children": [{
        "name": "Button", "RectTransform": {"sizeDelta": [100, 100]},
        "Image": {}, "Hold": {"OnHold": [{"object": "Canvas/Button/Done", "method": "SetActive", "value": true}]},
        "HoldFillAnimation": {"hold": ".", "targetImage": "."},
        "children": [{"name": "Done", "active": false}]
    }]}])");
    const Ref<Hold> hold = SceneManager::Current().FindObjectOfType<Hold>();
    const Ref<GameObject> done = hold->GetTransform().Find("Done")->GetGameObject();
    const Vector2 middle = Screen::Current().Size() / 2.0f;
    // Runs one frame after the event, so that it has been handled before the next check.
    const auto touch = [&](WindowEvent::Kind kind, int finger)
    {
        Push({.kind = kind, .finger = finger, .position = middle});
        application.RunFrame();
    };

    touch(FingerDown, 1);
    application.Run(0.2);
    // After 0.2 seconds the image is about half full, so a whole hold takes about 0.4 seconds. The
    // tolerance of 0.1 allows for roughly 0.33 to 0.5.
    EXPECT_NEAR(hold->GetComponent<Image>()->FillAmount(), 0.5f, 0.1f);
    touch(FingerUp, 1);
    EXPECT_EQ(hold->Progress(), 0);
    // Together with the first 0.2 seconds this wait is longer than a whole hold, so the action
    // would have run if lifting the finger hadn't cancelled it.
    application.Run(0.5);
    EXPECT_FALSE(done->IsActiveInHierarchy());

    touch(FingerDown, 1);
    application.Run(0.5);
    EXPECT_TRUE(done->IsActiveInHierarchy());
    // The progress starts over once the action has run, although the finger is still down.
    EXPECT_EQ(hold->Progress(), 0);

    touch(FingerUp, 1);
    touch(FingerDown, 1);
    application.Run(0.2);
    // Losing the focus must cancel a hold as lifting the finger does, without any FingerUp.
    Push({.kind = FocusLost});
    application.RunFrame();
    EXPECT_EQ(hold->Progress(), 0);
}

TEST_F(CoreScene, TooltipsAreFoundByTheNamesOfItems)
{
    // The text isn't empty at first, which shows that a failed lookup clears it. Names are
    // case-sensitive: "wood" isn't found, "Wood" is.
    std::string text = "before";
    EXPECT_FALSE(Find<TooltipModel>()->TryGetLocalizedItemTooltipText("wood", text));
    EXPECT_EQ(text, "");
    EXPECT_TRUE(Find<TooltipModel>()->TryGetLocalizedItemTooltipText("Wood", text));
    EXPECT_NE(text, "");
    EXPECT_TRUE(Find<TooltipModel>()->TryGetLocalizedQuestItemTooltipText(LocalizationKeyID::Quest_Item_Anchor, text));
}

TEST_F(CoreScene, TheFreeCitizensAreCounted)
{
    Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::CitizensInfoViewConfig);
    // Of 8 citizens 3 are taken, which leaves 8 - 3 = 5 free, shown as 5/8.
    Find<VillageBuildingModel>()->SetCitizensCount(8, 3);
    const auto view = SceneManager::Current().FindByName("Views/Default/Base/CitizensInfoView");
    ASSERT_TRUE(view);
    EXPECT_EQ(view->GetTransform().Find("Count")->GetComponent<Label>()->GetText(), "5/8");
}
