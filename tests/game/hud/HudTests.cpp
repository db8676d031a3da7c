/*
 * Checks what the HUD shows and how it answers keys, clicks and screen sizes. The tests set coins,
 * health or time in the models, let frames run where the views need them, and read the labels,
 * alphas and active views. The last test is the broadest: it finds the buttons that show a key,
 * and compares what the key does with what a click does from the same prepared state.
 */
#include "base/building/BuildingModeModel.h"
#include "base/village/VillageBuildingModel.h"
#include "control/input/KeyHint.h"
#include "control/input/PlayerInput.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/Currencies.h"
#include "ui/Refusals.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/cold/PlayerWarmModel.h"
#include "vitals/food/PlayerFoodModel.h"
#include "vitals/health/PlayerHealthModel.h"
#include "vitals/water/PlayerWaterModel.h"
#include "world/time/GameTimeModel.h"

using namespace Game::Models;

namespace
{
class Hud : public CoreScene
{
protected:
    Ref<CanvasGroup> root = SceneManager::Current().FindByName("Views/Default/Base")->GetComponent<CanvasGroup>();
};
} // namespace

TEST_F(Hud, IsHiddenFromTheDead)
{
    // Touch input is switched on so that the finger controls are visible and can be seen to
    // vanish.
    PlayerInput::Instance()->SetMobileInput(true);
    const Ref<CanvasGroup> fingers = SceneManager::Current().FindByName("TouchControls")->GetComponent<CanvasGroup>();
    EXPECT_EQ(root->Alpha(), 1);
    EXPECT_EQ(fingers->Alpha(), 1);
    Find<PlayerHealthModel>()->SetHealth(0);
    EXPECT_EQ(root->Alpha(), 0);
    EXPECT_EQ(fingers->Alpha(), 0);
    EXPECT_FALSE(root->IsInteractable());
    // A single point of health is enough to bring both groups back.
    Find<PlayerHealthModel>()->SetHealth(1);
    EXPECT_EQ(root->Alpha(), 1);
    EXPECT_EQ(fingers->Alpha(), 1);
}

TEST_F(Hud, CountsCoinsAndCitizens)
{
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::CoinsInfoController);
    // The active views are listed by their interface, so a cast is needed to reach the transform.
    // A missing view throws here and ends the test.
    const auto& view = dynamic_cast<Component&>(
        *Game::Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::CoinsInfo).at(0));
    const auto text = [&](const char* part)
    { return view.GetTransform().Find(part)->GetComponent<Label>()->GetText(); };
    Find<CoinsModel>()->SetCoins(70);
    Find<CoinsModel>()->Change();
    // The second number is taken off the first: 5 and 2 are shown as 3/5.
    Find<VillageBuildingModel>()->SetCitizensCount(5, 2);
    EXPECT_EQ(text("Coins"), "70");
    EXPECT_EQ(text("Citizens"), "3/5");
}

TEST_F(Hud, TheFirstLifeIsAsOldAsTheGameInTheLineForReports)
{
    EXPECT_FALSE(Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::VersionInfo))
        << "players take it for a fault";
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::EnableVerisonInfoView);
    const auto time = Find<GameTimeModel>();
    time->SetTicks(time->DayDurationTicks() + time->DayDurationTicks() / 24); // an hour into the second day
    // After 0.3 seconds the label must still be empty; together with the 0.7 below it has had a
    // full second.
    application.Run(0.3);
    const auto& view = dynamic_cast<Component&>(
        *Game::Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::VersionInfo).at(0));
    const auto text = view.GetGameObject().GetComponentInChildren<Label>();
    EXPECT_EQ(text->GetText(), "") << "the frame rate isn't known yet";
    application.Run(0.7);
    // One day and an hour have passed, and the count begins at 1, so both numbers are 2.
    EXPECT_THAT(text->GetText(), testing::HasSubstr("TD: 2; CD: 2;"));

    const Ref<Game::Views::IView> note = Game::Views::ViewsSystem::Instance()->Show(ViewConfigID::AutoSaveInfo);
    // The two rectangles are compared in world space, as the views have different parents or
    // anchors of their own to place them.
    const Rect covered = dynamic_cast<Component&>(*note).GetComponent<RectTransform>()->WorldRect();
    EXPECT_FALSE(covered.Overlaps(view.GetComponent<RectTransform>()->WorldRect()));
}

TEST_F(Hud, LongPhonesHaveRoomAtTheSides)
{
    const Ref<Canvas> canvas = Game::Views::ViewsSystem::Instance()->GetComponent<Canvas>();
    struct
    {
        Vector2 screen;
        float width;
    } const cases[] = {{{2160, 1080}, 1920}, {{2340, 1080}, 2100}, {{2400, 1000}, 2300}};
    // The expected height is 1080 on every screen. The third would be 2592 wide at that height,
    // 2400 * 1080 / 1000, but its canvas is to be 2300.
    for (const auto& [screen, width] : cases)
    {
        Screen::Current().SetSize(screen);
        Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::WideScreenScaleController);
        // Switched off again so that the next round's activation starts afresh with the new size.
        // The canvas must keep its size afterwards.
        Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::WideScreenScaleController);
        EXPECT_EQ(canvas->ReferenceSize(), Vector2(width, 1080));
    }
}

TEST_F(Hud, TheKeyOfTheCoinsOpensTheirWindow)
{
    application.Run(0.5);
    Tap(Key::P);
    application.Run(0.5);
    EXPECT_TRUE(Game::Views::ViewsSystem::Instance()->IsShow(ViewConfigID::Purchases));
}

TEST_F(Hud, AKeyHealsThePlayerUnlessAWindowOrALessonIsInFrontOfItsButton)
{
    TakeAdvertsAway();
    const auto views = Game::Views::ViewsSystem::Instance();
    // Each call sets coins and health anew, so an earlier healing can't make a later one look
    // successful.
    const auto heals = [&]
    {
        Find<CoinsModel>()->SetCoins(500);
        Find<PlayerHealthModel>()->SetHealth(25);
        application.Run(0.3);
        Tap(Key::H);
        return Find<PlayerHealthModel>()->Health() == 100;
    };
    EXPECT_TRUE(heals());
    const auto dark = views->Show(ViewConfigID::TutorialSimpleDarkConfig);
    EXPECT_FALSE(heals());
    // Hidden before the settings open, so that each of the two has to block the key by itself.
    views->Hide(dark);
    views->Show(ViewConfigID::Settings);
    EXPECT_FALSE(heals());
}

// The mouse turns the view, so a hint must tell a key that does what a click would.
TEST_F(Hud, EachKeyThatAButtonShowsPressesIt)
{
    TakeAdvertsAway();
    const auto views = Game::Views::ViewsSystem::Instance();
    const auto hotBar = Find<HotBarModel>();
    const auto weaken = [&] // so that every offer is shown
    {
        // Closes windows from the top down until none is left; it ends only because hiding a view
        // takes it off the top.
        while (const Ref<Game::Views::IView> top = Find<ViewsStateModel>()->TopView())
            views->Hide(top);
        Find<BuildingModeModel>()->SetBuildingActive(false);
        Find<CoinsModel>()->SetCoins(500);
        Find<PlayerHealthModel>()->SetHealth(25);
        // Food and warmth are changed by a difference. With 40 food, 15 - 40 gives -25, which
        // leaves 15.
        Find<PlayerFoodModel>()->AdjustFood(15 - Find<PlayerFoodModel>()->FoodCurrent());
        Find<PlayerWaterModel>()->SetWater(15);
        Find<PlayerWarmModel>()->AdjustWarm(5 - Find<PlayerWarmModel>()->Warm());
        const auto axe = Share<Game::SavableItem>(ItemsDB::Instance().GetItem("tool_hatchet_stone"), 1);
        // A worn-out axe in the hand, as its repair is among the offers to be shown.
        axe->GetProperty(Game::ItemProperty::Name::Durability)->Float.Current = 0;
        hotBar->ItemsContainer().SetItem(2, axe);
        hotBar->Equp(2);
        application.Run(0.5);
    };
    // Puts the state into one text that can be compared: building, open views, four vitals, the
    // equipped cell and the coins. Vitals are only "full" above 90 or "low", so their slow change
    // between two readings doesn't matter. The autosave note is left out because it can appear
    // without a key.
    const auto state = [&]
    {
        std::string text = Find<BuildingModeModel>()->BuildingActive() ? "builds " : "";
        for (const auto& [id, shown] : views->ActiveViews())
            if (!shown.empty() && id != ViewConfigID::AutoSaveInfo)
                text += std::string(NameOf(id)) + " ";
        for (const float value :
             {Find<PlayerHealthModel>()->Health(), Find<PlayerFoodModel>()->FoodCurrent(),
              Find<PlayerWaterModel>()->WaterCurrent(), Find<PlayerWarmModel>()->Warm()})
            text += value > 90 ? "full " : "low ";
        return text + std::to_string(hotBar->EquipCellId()) + " " + std::to_string(Find<CoinsModel>()->Coins());
    };
    // Prepares the state first, since a button that isn't offered can't be found. Hints with
    // nothing to press around them are skipped, and two buttons with the same key fail the test.
    const auto buttons = [&] // by their keys
    {
        std::map<std::string, Ref<GameObject>> found;
        weaken();
        for (const Ref<KeyHint>& hint : application.Scenes().FindObjectsOfType<KeyHint>())
            if (const auto button = EventSystem::FindHandler<IPointerDownHandler>(hint->GetGameObject()))
            {
                const std::string key = hint->GetGameObject().GetComponentInChildren<Label>()->GetText();
                EXPECT_TRUE(found.emplace(key, button).second) << key;
            }
        return found;
    };
    std::string keys;
    // Only the names are used from this map. Each round changes the views, so the button is looked
    // up again for the click.
    for (const auto& [name, unused] : buttons())
    {
        Key key{};
        // Turns a label into the name of a key: "Esc" into "Escape" and "1" into "Digit1"; letters
        // stay as they are.
        ASSERT_TRUE(ParseEnum(name == "Esc" ? "Escape" : std::isdigit(name[0]) ? "Digit" + name : name, key)) << name;
        weaken();
        const std::string before = state();
        Tap(key);
        application.Run(0.5);
        const std::string pressed = state();
        // Calling buttons() prepares the state again, so the click starts from where the key did
        // and not from what the key left behind.
        Click(buttons()[name]->GetComponent<RectTransform>());
        application.Run(0.5);
        EXPECT_EQ(pressed, state()) << name;
        EXPECT_TRUE(pressed != before || std::isdigit(name[0])) << name; // some cells of the hot bar are empty
        keys += name + " ";
    }
    // The map sorts by text, so digits come before letters. The full list also fails when a button
    // is lost or a new one appears, which keeps the loop from passing with too few.
    EXPECT_EQ(keys, "1 2 3 4 5 6 B Esc H I J K L P U ");
}
