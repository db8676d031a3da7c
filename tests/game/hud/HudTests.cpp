#include "base/village/VillageBuildingModel.h"
#include "control/input/PlayerInput.h"
#include "core/controllers/ControllersSystem.h"
#include "core/CoreScene.h"
#include "core/ids/ControllerID.h"
#include "core/ids/ViewConfigID.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "items/service/Currencies.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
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
    PlayerInput::Instance()->SetMobileInput(true);
    const Ref<CanvasGroup> fingers = SceneManager::Current().FindByName("TouchControls")->GetComponent<CanvasGroup>();
    EXPECT_EQ(root->Alpha(), 1);
    EXPECT_EQ(fingers->Alpha(), 1);
    Find<PlayerHealthModel>()->SetHealth(0);
    EXPECT_EQ(root->Alpha(), 0);
    EXPECT_EQ(fingers->Alpha(), 0);
    EXPECT_FALSE(root->IsInteractable());
    Find<PlayerHealthModel>()->SetHealth(1);
    EXPECT_EQ(root->Alpha(), 1);
    EXPECT_EQ(fingers->Alpha(), 1);
}

TEST_F(Hud, CountsCoinsAndCitizens)
{
    Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::CoinsInfoController);
    const auto& view = dynamic_cast<Component&>(
        *Game::Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::CoinsInfo).at(0));
    const auto text = [&](const char* part)
    { return view.GetTransform().Find(part)->GetComponent<Label>()->GetText(); };
    Find<CoinsModel>()->SetCoins(70);
    Find<CoinsModel>()->Change();
    Find<VillageBuildingModel>()->SetCitizensCount(5, 2);
    EXPECT_EQ(text("Coins"), "70");
    EXPECT_EQ(text("Citizens"), "3/5");
}

TEST_F(Hud, CountsNoCitizensWhereThereIsNoVillage)
{
    application.RunFrame();
    const auto isShown = []
    {
        const Ref<GameObject> people = SceneManager::Current().FindByName("People");
        return people && people->IsActiveInHierarchy();
    };
    EXPECT_FALSE(isShown());
    const Ref<GameObject> hall = AddObjects(R"([{"template": "TownHall"}])").front();
    application.RunFrame();
    EXPECT_TRUE(isShown());
    DestroyNow(hall);
    EXPECT_FALSE(isShown());
}

TEST_F(Hud, TheFirstLifeIsAsOldAsTheGameInTheLineForReports)
{
    const auto time = Find<GameTimeModel>();
    time->SetTicks(time->DayDurationTicks() + time->DayDurationTicks() / 24); // an hour into the second day
    application.Run(1);
    const auto& view = dynamic_cast<Component&>(
        *Game::Views::ViewsSystem::Instance()->ActiveViews().at(ViewConfigID::VersionInfo).at(0));
    EXPECT_THAT(view.GetGameObject().GetComponentInChildren<Label>()->GetText(), testing::HasSubstr("TD: 2; CD: 2;"));
}

TEST_F(Hud, LongPhonesHaveRoomAtTheSides)
{
    const Ref<Canvas> canvas = Game::Views::ViewsSystem::Instance()->GetComponent<Canvas>();
    struct
    {
        Vector2 screen;
        float width;
    } const cases[] = {{{2160, 1080}, 1920}, {{2340, 1080}, 2100}, {{2400, 1000}, 2300}};
    for (const auto& [screen, width] : cases)
    {
        Screen::Current().SetSize(screen);
        Find<Core::Controllers::ControllersSystem>()->Activation(ControllerID::WideScreenScaleController);
        Find<Core::Controllers::ControllersSystem>()->Deactivation(ControllerID::WideScreenScaleController);
        EXPECT_EQ(canvas->ReferenceSize(), Vector2(width, 1080));
    }
}
