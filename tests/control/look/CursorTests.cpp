/*
 * Checks what the screen shows when the player looks at a thing, and what a key, click, touch or
 * direct Interact call then does to it. LookAt puts an object in front of the camera and runs the
 * application briefly, so that the matching cursor view can come up. Shown and Texts then find
 * that view and read its labels, and the test compares them with the state of the models or of the
 * thing. Brittle, Machine and Gift are small components with known health and prices, which the
 * JSON scenes create by name. Loops over several things destroy each one before the next, so that
 * one thing at a time is in view.
 */
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterStateViews.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "control/buttons/ActionButtons.h"
#include "control/ControlTest.h"
#include "control/cursors/CursorIdentifier.h"
#include "control/cursors/CursorViews.h"
#include "control/cursors/RequiredItemsCursor.h"
#include "control/look/AimRay.h"
#include "control/look/RaycastData.h"
#include "control/WorldTest.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/IHealth.h"
#include "core/injection/InjectionSystem.h"
#include "engine/device/Device.h"
#include "engine/math/Math.h"
#include "engine/render/Outline.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "items/containers/HotBarModel.h"
#include "items/containers/InventoryModel.h"
#include "items/definitions/ItemData.h"
#include "items/definitions/ItemsDB.h"
#include "items/service/InventoryOperationsModel.h"
#include "items/world/ItemPickup.h"
#include "items/world/ItemPickUpTimeDelay.h"
#include "items/world/LootObject.h"
#include "items/world/PickUpsModel.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/hud/HudModels.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "ui/Refusals.h"
#include "ui/views/state/ViewsStateModel.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/health/PlayerHealthModel.h"
#include "world/activators/ObjectsActivator.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/interactables/Doors.h"
#include "world/interactables/ItemsRelatedInteractableBase.h"
#include "world/interactables/IToggleInteractable.h"
#include "world/interactables/QuestDependantInteractable.h"
#include "world/markers/TokensModel.h"
#include "world/mineables/MineableObject.h"
#include "world/mineables/MineableObjectsModel.h"
#include "world/progress/DungeonProgressModel.h"
#include "world/treasure/DeadManChests.h"

using namespace Game;
using namespace Game::Models;
using namespace Game::Views;
using testing::ElementsAre;

namespace
{
// Plain health with no limits: it never counts as dead and it keeps values below zero. That leaves
// the view under test to turn odd numbers into sensible text.
class Brittle : public Component, public IHealth
{
public:
    bool IsDead() const override { return false; }
    float Health() const override { return health; }
    float HealthMax() const override { return 100; }
    void AdjustHealth(float adjustment) override { SetHealth(health + adjustment); }
    void SetHealth(float value) override
    {
        // The value is stored before the event goes out, so a listener that asks for Health() gets
        // the new number. AdjustHealth comes through here too and so raises the same event.
        health = value;
        OnChangeHealth();
    }
    float health = 100;
};
// Registration is what lets the scene JSON create the component from the key "Brittle".
REGISTER_TYPE(Brittle)

class Machine : public ItemsRelatedInteractableBase
{
public:
    // Wood is named in two entries on purpose. The full price is 3 + 2 = 5, and code that checks
    // each entry alone would accept 3.
    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override
    {
        const auto make = [](const char* name, int count)
        { return Share<SavableItem>(ItemsDB::Instance().GetItem(name), count); };
        return {make("Wood", 3), make("Wood", 2)};
    }
    // One use is all a machine allows. Afterwards CanUse is false, so its price should no longer
    // be shown, and the tests read isUsed to learn whether it was paid for.
    bool CanUse() const override { return !isUsed; }
    void Use() override { isUsed = true; }
    bool isUsed = false;
};
REGISTER_TYPE(Machine)

class Gift : public Machine
{
public:
    // An empty list means there is no price to show or pay, while the single use is inherited from
    // Machine.
    std::vector<std::shared_ptr<SavableItem>> RequiredItems() const override { return {}; }
};
REGISTER_TYPE(Gift)

class CursorTest : public ControlTest
{
protected:
    // The argument is spliced into the object's JSON, so it must be a list of members without
    // outer braces or a comma at either end. The object is moved into view after it is created,
    // and the 0.1 seconds give the cursor time to react before the test looks for it.
    Ref<GameObject> LookAt(const std::string& components)
    {
        const Ref<GameObject> object =
            AddObjects(R"([{"name": "Thing", "SphereCollider": {"radius": 0.3}, )" + components + "}]").front();
        object->GetTransform().SetPosition(InView(1.2f));
        application.Run(0.1);
        return object;
    }
    // Ghost and Bomb are children because the component finds them by the paths "./Ghost" and
    // "./Bomb". The timeout of 60 seconds is far longer than these tests run, so a planted bomb is
    // still burning when they check it.
    Ref<BombDestroyEnter> LookAtBlockedWay()
    {
        return LookAt(R"("CursorIdentifier": {"_cursorID": "BombDestroyCursor"}, "BombDestroyEnter": {
                             "_data": {"_uuid": "wall"}, "_doorObject": ".", "_ghostBombObject": "./Ghost",
                             "_bombPlantedObject": "./Bomb", "_detonateTimeout": 60},
                         "children": [{"name": "Ghost"}, {"name": "Bomb"}])")
            ->GetComponent<BombDestroyEnter>();
    }
    RefusalReader refusals;

    template <class V>
    static Ref<V> Shown()
    {
        // The result is empty when no such view exists, so tests use it directly as a condition.
        return SceneManager::Current().FindObjectOfType<V>();
    }
    template <class V>
    static std::vector<std::string> Texts()
    {
        std::vector<std::string> texts;
        // Takes the last label under each view, so every view of type V needs at least one label.
        // The texts keep the order in which the views are found, and ElementsAre compares that
        // order as well.
        for (const Ref<V>& view : SceneManager::Current().FindObjectsOfType<V>())
            texts.push_back(view->GetGameObject().template GetComponentsInChildren<Label>().back()->GetText());
        return texts;
    }
};
} // namespace

TEST_F(CursorTest, DamagedThingsShowTheirHealth)
{
    const auto thing =
        LookAt(R"("CursorIdentifier": {"_cursorID": "RestorableCursor"}, "RestorableObject": {}, "Brittle": {})");
    // At full health there is no health text to expect, just the dot.
    EXPECT_TRUE(Shown<DotCrosshairView>());
    thing->GetComponent<Brittle>()->SetHealth(36.6f);
    // The first damage needs a moment for the view to come up. The later changes are read without
    // running a frame, so the label has to follow OnChangeHealth at once.
    application.Run(0.1);
    EXPECT_THAT(Texts<RestorableCursorView>(), ElementsAre("37/100"));
    EXPECT_TRUE(Shown<DotCrosshairView>()) << "beside it, as he still aims";
    thing->GetComponent<Brittle>()->SetHealth(50);
    EXPECT_THAT(Texts<RestorableCursorView>(), ElementsAre("50/100"));
    // Brittle really holds -2 now, and the text must stop at 0. Likewise 36.6 was shown as 37
    // above, not cut to 36.
    thing->GetComponent<Brittle>()->SetHealth(-2);
    EXPECT_THAT(Texts<RestorableCursorView>(), ElementsAre("0/100"));
    thing->GetComponent<Brittle>()->SetHealth(50);

    // The same thing can now be opened as loot, so another view has to take over and show the
    // health of 50 that is already there.
    thing->AddComponent<LootObject>();
    application.Run(0.1);
    EXPECT_THAT(Texts<OpenLootHealthCursorView>(), ElementsAre("50/100"));
}

TEST_F(CursorTest, AnItemNamedTwiceIsNeededTwice)
{
    ItemsContainer& inventory = Find<InventoryModel>()->ItemsContainer();
    const int wood = ItemsDB::Instance().GetItem("Wood").Id;
    inventory.RemoveAllItems();
    inventory.AddItems(wood, 4);
    const auto machine = LookAt(R"("CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"}, "Machine": {})")
                             ->GetComponent<Machine>();
    // Each row compares the whole stock with its own entry, so 4 wood looks like enough for 3 and
    // for 2. The sum is 5, so Interact must refuse, and it must do so before it takes anything:
    // the count stays at 4.
    EXPECT_THAT(Texts<RequiredItemView>(), ElementsAre("4/3 Wood", "4/2 Wood"));
    Shown<ItemsRelatedInteractableCursorView>()->Interact();
    EXPECT_FALSE(machine->isUsed);
    EXPECT_EQ(inventory.GetItemsCount(wood), 4);
    inventory.AddItems(wood, 2);
    Push({.kind = WindowEvent::Kind::MouseDown, .position = {640, 360}}); // hitting the machine doesn't pay for it
    application.Run(0.1);
    Push({.kind = WindowEvent::Kind::MouseUp, .position = {640, 360}});
    EXPECT_FALSE(machine->isUsed);
    EXPECT_THAT(Texts<RequiredItemView>(), ElementsAre("6/3 Wood", "6/2 Wood"));
    Shown<ItemsRelatedInteractableCursorView>()->Interact();
    EXPECT_TRUE(machine->isUsed);
    // Both entries are paid in one go: 6 - 3 - 2 = 1.
    EXPECT_EQ(inventory.GetItemsCount(wood), 1);
    // The machine can't be used again, so the rows go away once the application has run a little.
    application.Run(0.1);
    EXPECT_FALSE(Shown<RequiredItemView>());
}

TEST_F(CursorTest, AThingIsPaidFromTheHotBarFirstAndHeReadsWhatItTook)
{
    // Collects the count from each message of the actions log. It derives from Object so that it
    // can be added as a listener.
    struct Taken : Object
    {
        std::vector<int> counts;
        void Add(const MessageInventoryDroppedData& data) { counts.push_back(data.CountItems); }
    } taken;
    Find<ActionsLogModel>()->AddListener<MessageInventoryDroppedData>(&taken, &Taken::Add);
    ItemsContainer &bag = Find<InventoryModel>()->ItemsContainer(), &hotBar = Find<HotBarModel>()->ItemsContainer();
    const int wood = ItemsDB::Instance().GetItem("Wood").Id;
    bag.RemoveAllItems();
    bag.AddItems(wood, 9);
    hotBar.SetCell(2, wood, 4);
    LookAt(R"("CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"}, "Machine": {})"); // 3 and 2 wood
    Tap(Key::E);
    // The price is 5 wood. The 4 in the hot bar go first and the bag gives the remaining 1, which
    // takes it from 9 to 8.
    EXPECT_EQ(hotBar.GetItemsCount(wood), 0);
    EXPECT_EQ(bag.GetItemsCount(wood), 8);
    // One message is expected for each entry of the price, 3 and then 2, even though the wood came
    // from two containers.
    EXPECT_THAT(taken.counts, ElementsAre(3, 2));
}

TEST_F(CursorTest, NobodyPaysBeforeHeHasSeenThePrice)
{
    Find<InventoryOperationsModel>()->AddItemToPlayer("Wood", 5);
    const auto machine = LookAt(R"("CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"}, "Machine": {})")
                             ->GetComponent<Machine>();
    // At a distance of 4 the press is refused with a message. The player already owns the 5 wood,
    // so distance is the one thing in the way.
    machine->GetTransform().SetPosition(InView(4));
    application.Run(0.2);
    Tap(Key::E);
    EXPECT_EQ(refusals.Last(), "Too far away");
    machine->GetTransform().SetPosition(InView(1.2f));
    application.Run(0.2);
    // Coming closer must show the price without completing the earlier press. It takes a second
    // press, made with the price in view, to pay.
    EXPECT_FALSE(machine->isUsed);
    EXPECT_FALSE(Texts<RequiredItemView>().empty());
    Tap(Key::E);
    EXPECT_TRUE(machine->isUsed);
}

TEST_F(CursorTest, WhatCostsNothingIsTakenByAClickOrATapAnywhere)
{
    Find<InventoryOperationsModel>()->AddItemToPlayer("weapon_sword_saber", 1);
    // The first pass uses the mouse and the second a finger. The mouse clicks at (640, 360), while
    // the finger lands at (900, 200), since a tap need not hit the thing itself.
    for (const bool isFinger : {false, true})
    {
        input->SetMobileInput(isFinger);
        const auto gift = LookAt(R"("CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"}, "Gift": {})")
                              ->GetComponent<Gift>();
        // Down comes first, then up, with time after each so that the press and the release are
        // handled in separate frames.
        for (const bool isDown : {true, false})
        {
            using enum WindowEvent::Kind;
            if (isFinger)
                Touch(isDown ? FingerDown : FingerUp, {900, 200});
            else
                Push({.kind = isDown ? MouseDown : MouseUp, .position = {640, 360}});
            application.Run(0.1);
        }
        EXPECT_TRUE(gift->isUsed) << isFinger;
        // A used gift left in place would share the spot with the one for the next pass.
        DestroyNow(gift->GetGameObject());
    }
}

TEST_F(CursorTest, ThingsBehindAWindowOrTheSettingsAreNotUsed)
{
    // Exactly the price of 3 + 2, so a press that gets through can pay. That way a machine still
    // unused means that the window held the key back.
    Find<InventoryModel>()->ItemsContainer().AddItems(ItemsDB::Instance().GetItem("Wood").Id, 5);
    const auto machine = LookAt(R"("CursorIdentifier": {"_cursorID": "ItemsRelatedInteractableCursor"}, "Machine": {})")
                             ->GetComponent<Machine>();
    for (const ViewConfigID id : {ViewConfigID::Settings, ViewConfigID::InventoryPlayer})
    {
        const Ref<IView> window = ViewsSystem::Instance()->Show(id);
        Tap(Key::E);
        EXPECT_FALSE(machine->isUsed);
        ViewsSystem::Instance()->Hide(window);
        // Gives the window time to go before the next one opens or the key is tried again.
        application.Run(0.5);
    }
    // Nothing has changed but the windows, so this press shows that they alone were in the way.
    Tap(Key::E);
    EXPECT_TRUE(machine->isUsed);
}

TEST_F(CursorTest, TheHintAboutAToolAppearsAmongTheMessages)
{
    LookAt(R"("CursorIdentifier": {"_cursorID": "MinableCursor"}, "MineableTree": {})");
    // Even a full second of looking brings no hint while the model's flag is left as the test
    // found it. Clearing the flag below is what makes the hint due.
    application.Run(1);
    EXPECT_FALSE(Shown<MineableCursorView>());
    Find<MineableObjectsModel>()->SetHasWoodTutorialShown(false);
    application.Run(0.1);
    EXPECT_THAT(Texts<MineableCursorView>(), ElementsAre("Needs a hatchet or hook"));
    // HideAll belongs to the views system, so the hint has to be one of its views to disappear
    // with the rest.
    ViewsSystem::Instance()->HideAll();
    EXPECT_FALSE(Shown<MineableCursorView>());
}

TEST_F(CursorTest, WhatThePlayerLooksAtSpeaksHisNewLanguage)
{
    // Joins every label under the views system, one to a line, so the same check works for hints,
    // prices and refusals without knowing their view types.
    const auto texts = []
    {
        std::string all;
        for (const Ref<Label>& label : ViewsSystem::Instance()->GetGameObject().GetComponentsInChildren<Label>())
            all += label->GetText() + '\n';
        return all;
    };
    // Without this the tree in the first case would show no hint to translate.
    Find<MineableObjectsModel>()->SetHasWoodTutorialShown(false);
    const struct
    {
        const char *thing, *english, *russian;
    } cases[] = {
        {R"("_cursorID": "MinableCursor"}, "MineableTree": {})", "Needs a hatchet", "Нужен топор"},
        {R"("_cursorID": "ItemsRelatedInteractableCursor"}, "Machine": {})", "/3 Wood", "/3 Древесина"},
        {R"("_cursorID": "QuestItemRelatedInteractableCursor"}, "ClosedThing": {"_why": "Why_Lever"})",
         "No way through", "Прохода нет"},
    };
    const auto languages = Find<LocalizationModel>();
    for (const auto& [thing, english, russian] : cases)
    {
        // Each case starts inside the braces of CursorIdentifier, closes them itself and then adds
        // the component to look at.
        const auto object = LookAt(std::string(R"("CursorIdentifier": {)") + thing);
        EXPECT_THAT(texts(), testing::HasSubstr(english));
        languages->SetLanguage(LocalizationLanguageID::Russian);
        // A single frame has to be enough for the text on screen to change. The thing stays in
        // view, so nothing is opened anew.
        application.RunFrame();
        EXPECT_THAT(texts(), testing::AllOf(testing::HasSubstr(russian), testing::Not(testing::HasSubstr(english))));
        // Back to English, because the next case begins by looking for its English text.
        languages->SetLanguage(LocalizationLanguageID::English);
        DestroyNow(object);
    }
}

TEST_F(CursorTest, TheLastBlowTellsWhetherTheToolIsKnown)
{
    const auto objects = AddObjects(R"([{"template": "Pine", "name": "Pine", "position": [0, 0, 40]},
        {"template": "Rock2", "name": "Rock", "position": [0, 0, 50]}])");
    // Index 0 is the pine and index 1 the rock. The mineable part may sit on a child of the
    // template, hence the search in children.
    const auto mineable = [&](std::size_t i) { return objects[i]->GetComponentInChildren<Sundrift::MineableObject>(); };
    const Ref<HintsModel> hints = Find<HintsModel>();
    const Ref<MineableObjectsModel> known = Find<MineableObjectsModel>();
    const Ref<HotBarModel> hotBar = Find<HotBarModel>();
    const struct
    {
        const char* tool;
        // Whether the player should count as knowing the tool for wood and for stone after using
        // this one.
        bool wood, stone;
    } cases[] = {
        {"tool_hatchet", true, false},
        {"tool_pickaxe", false, true},
        {"tool_hook", true, true},
        {"weapon_sword_saber", false, false}};
    for (const auto& [tool, wood, stone] : cases)
    {
        // Each tool replaces the last in slot 1, which is then equipped, so the check below sees
        // the new tool in hand.
        hotBar->ItemsContainer().SetItem(1, Share<SavableItem>(ItemsDB::Instance().GetItem(tool), 1));
        hotBar->Equp(1);
        // The flags are not reset between cases, so the check has to write them both ways. The
        // hatchet leaves wood true and stone false, and the pickaxe must then turn both around.
        hints->CheckHintIsNeeded(mineable(0));
        hints->CheckHintIsNeeded(mineable(1));
        EXPECT_EQ(known->HasWoodTutorialShown(), wood) << tool;
        EXPECT_EQ(known->HasStoneTutorialShown(), stone) << tool;
    }
    // The saber of the last case is still equipped and left this flag false. Setting it to true
    // first means that only the call below can have cleared it.
    known->SetHasWoodTutorialShown(true);
    hints->TryShowMinableToolHint(mineable(0)->GetGameObject()); // the hint is due again when the tree was only hurt
    EXPECT_FALSE(known->HasWoodTutorialShown());
}

TEST_F(CursorTest, TheAttackButtonPulsesForWhatCanBeDestroyed)
{
    const Ref<AttackButtonViewModel> button = Find<AttackButtonViewModel>();
    const Ref<GameObject> barrel = LookAt(R"("CursorIdentifier": {"_cursorID": "DestroyableCursor"})");
    EXPECT_TRUE(button->PulseAnimation());
    // The barrel has to leave the view, as the next thing is placed at the same spot.
    barrel->SetActive(false);
    LookAt(R"("CursorIdentifier": {"_cursorID": "ItemPickupCursor"})");
    EXPECT_FALSE(button->PulseAnimation());
}

TEST_F(CursorTest, AThingIsLockedUntilTheStoryAllowsIt)
{
    // Builds the thing for a given story event. The uuid is "gate" each time, so objects made one
    // after the other count as the same thing to whatever remembers its state.
    const auto look = [this](const std::string& event)
    {
        return LookAt(
                   R"("CursorIdentifier": {"_cursorID": "QuestItemRelatedInteractableCursor"}, "QuestDependantInteractable": {
                       "_data": {"_uuid": "gate"}, "_questEvent": ")" +
                   event + R"(", "_itemIcon": "lock"})")
            ->GetComponent<QuestSystem::Map::Extra::Environment::QuestDependantInteractable>();
    };
    const auto later = look("NoUpgradesLeft");
    // The condition is shown like a price: 0 of 1 while the story doesn't allow it yet, 1 of 1
    // once it does.
    EXPECT_THAT(Texts<RequiredItemView>(), ElementsAre("0/1"));
    Shown<ItemsRelatedInteractableCursorView>()->Interact();
    // Still available means not used yet, so the Interact call had no effect. After a successful
    // use below, the value is false.
    EXPECT_TRUE(later->Avaliable());
    DestroyNow(later->GetGameObject());

    const auto now = look("WaterfallAvaliable"); // available from the start of the story
    EXPECT_THAT(Texts<RequiredItemView>(), ElementsAre("1/1"));
    Click(MouseButton::Left, Screen::Current().Size() / 2.0f); // it costs nothing
    application.Run(0.1);
    EXPECT_FALSE(now->Avaliable());
    EXPECT_FALSE(Shown<RequiredItemView>());
    DestroyNow(now->GetGameObject()); // nothing was saved yet
    // A new object with the same uuid must come up as used already. The fact therefore can't live
    // in the destroyed component alone.
    EXPECT_FALSE(look("WaterfallAvaliable")->Avaliable());
}

TEST_F(CursorTest, ABlowAtTheBlockedWayPaysNoBomb)
{
    const auto wall = LookAtBlockedWay();
    // The bomb is in the bag before the click, so the blow can't fail merely for want of one. The
    // E press afterwards plants it under the same conditions.
    Find<InventoryOperationsModel>()->AddItemToPlayer("weapon_bomb_small", 1);
    Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
    application.Run(0.5);
    EXPECT_FALSE(wall->BombPlanted());
    Tap(Key::E);
    EXPECT_TRUE(wall->BombPlanted());
}

TEST_F(CursorTest, WhereABombBurnsNothingIsOfferedAndEachPressIsToldToWait)
{
    const auto wall = LookAtBlockedWay();
    Find<InventoryOperationsModel>()->AddItemToPlayer("weapon_bomb_small", 1);
    EXPECT_TRUE(Game::OffersItself(wall->GetGameObject()));
    // Planted directly, without paying, so the bomb in the bag stays there for the last check. No
    // frame runs before OffersItself is asked again, so the answer has to change at once.
    wall->PlantBomb();
    EXPECT_FALSE(Game::OffersItself(wall->GetGameObject()));
    application.Run(0.1);
    // The view is looked up by its registered name, which gives a plain object. The cast is needed
    // to reach its labels.
    const auto cursor = SceneManager::Current().FindObjectOfType(*Types::Find("BombDestroyCursorView"));
    const auto labels = dynamic_cast<Component&>(*cursor).GetGameObject().GetComponentsInChildren<Label>();
    ASSERT_EQ(labels.size(), 1);
    // About 59.9 of the 60 seconds are left after the short run, and the text reads 00:59, so
    // fractions are dropped and not rounded up.
    EXPECT_EQ(labels.front()->GetText(), "00:59");
    Tap(Key::E);
    Click(MouseButton::Left, Screen::Current().Size() / 2.0f);
    application.Run(0.5);
    // Neither the key nor the click may spend the bomb while another is burning.
    EXPECT_TRUE(Find<InventoryOperationsModel>()->PlayerHasItem("weapon_bomb_small"));
}

// Puts each thing into the world as the game does, and looks at it for a moment.
TEST_F(CursorTest, EachThingHasItsCursorThatUsesIt)
{
    using enum ViewConfigID;
    // Makes a check for one window. It ignores the object it is given, so that it fits the same
    // signature as the checks that do look at it.
    const auto opens = [](ViewConfigID window)
    { return [window](const GameObject&) { return ViewsSystem::Instance()->IsShow(window); }; };
    // Compares the door with itself 0.2 seconds later, so it must be called right after Interact,
    // while the door is still turning.
    const auto turns = [this](const GameObject& door)
    {
        const Quaternion before = door.GetTransform().Rotation();
        application.Run(0.2);
        return door.GetTransform().Rotation() != before;
    };
    // The cursor may sit on a child, so the model is searched for upwards. The same check serves
    // for the empty catcher, where it says that Interact conjured up no item.
    const auto isPicked = [](const GameObject& thing)
    { return !thing.GetComponentInParent<ItemPickUpTimeDelayModel>()->IsHasItem(); };
    const auto staysEmpty = isPicked;
    const auto isLit = [](const GameObject& thing) { return thing.GetComponent<IToggleInteractable>()->On(); };
    const auto isPulled = [](const GameObject& lever)
    { return lever.GetComponent<ObjectsActivator>()->ProgressStatus() != ProgressStatus::NotInProgress; };
    const auto isTaken = [](const GameObject& thing) { return !thing.GetComponent<ItemPickup>()->IsHasItem(); };
    // Accepts any outcome. Such a case still proves that the right view came up and that Interact
    // ran, and the log is searched for errors at the end.
    const auto nothing = [](const GameObject&) { return true; };
    Find<DeadManLootChestModel>()->SetUnlock(true);
    Find<InventoryModel>()->ItemsContainer().RemoveAllItems();

    // Two independent conditions, damage and a missing item, in their four combinations.
    // EmptyAndDamaged sets off both of the steps that prepare the object below.
    enum class State
    {
        Whole,
        Damaged,
        Empty,
        EmptyAndDamaged
    };
    using enum State;
    const struct
    {
        const char* thing;
        State state;
        const char* cursor;
        std::function<bool(const GameObject&)> isUsed;
    } cases[] = {
        {"WaterfallEntrance", Whole, "BombDestroyCursorView", nothing}, // needs the messages, which are hidden later
        {"CampFire", Whole, "CampFireCursorView", opens(CampFire)},
        {"CampFire", Damaged, "CampFireHealthCursorView", opens(CampFire)},
        {"Furnance", Whole, "FurnaceCursorView", opens(Furnace)},
        {"Furnance", Damaged, "FurnaceHealthCursorView", opens(Furnace)},
        {"items_loom", Whole, "LoomCursorView", opens(Loom)},
        {"items_loom", Damaged, "LoomHealthCursorView", opens(Loom)},
        {"Door", Whole, "OpenDoorCursorView", turns},
        {"defense_door_wood", Whole, "OpenDoorCursorView", turns},
        {"defense_door_wood", Damaged, "OpenDoorHealthCursorView", turns},
        {"items_water_catcher", Whole, "PickUpTimeDelayCursorView", isPicked},
        {"items_water_catcher", Damaged, "PickUpTimeDelayHealthCursorView", isPicked},
        {"items_water_catcher", Empty, "PickUpTimeDelayTimerCursorView", staysEmpty},
        {"items_water_catcher", EmptyAndDamaged, "PickUpTimeDelayTimerHealthCursorView", staysEmpty},
        {"BeachFire", Whole, "ToggleInteractableCursorView", isLit},
        {"Lever", Whole, "ActivateObjectsCursorView", isPulled},
        {"items_box_wooden_small", Whole, "OpenLootCursorView", opens(InventoryLoot)},
        {"Tomb", Whole, "TombCursorView", opens(TombPopup)},
        {"CoastChest", Whole, "OpenTreasureLootCursorView", opens(CoastLootPopup)},
        {"loot_container_epic", Whole, "OpenTreasureLootCursorView", opens(DeadManLootPopup)},
        {"pickup_wood", Whole, "PickUpCursorView", isTaken},
        {"loot_container_barrel_Day00", Whole, "DestroyableCursorView", nothing},
    };
    for (const auto& [thing, state, cursor, isUsed] : cases)
    {
        SCOPED_TRACE(std::string(thing) + ", " + cursor);
        const auto object = AddObjects(R"([{"position": [0, 0, 40], "template": ")" + std::string(thing) + "\"}]")[0];
        application.RunFrame();
        // With 100 seconds to go there is nothing to pick up yet, and with 0 the item is ready.
        // Things without this model are left alone.
        if (const auto spot = object->GetComponent<ItemPickUpTimeDelayModel>())
            spot->SetRemainingTime(state == Empty || state == EmptyAndDamaged ? 100.0f : 0.0f);
        // Has to happen before the look is set, as the damage decides which of the two cursors is
        // expected.
        if (state == Damaged || state == EmptyAndDamaged)
            object->GetComponentInChildren<IHealth>()->AdjustHealth(-10);
        const GameObject& part = object->GetComponentInChildren<CursorIdentifier>()->GetGameObject();
        const auto look = Share<Sundrift::RaycastData>();
        // The hit is made by hand and carries just the collider. The thing stands 40 away, so the
        // player doesn't have to walk up to it or aim.
        RaycastHit hit;
        hit.collider = part.GetComponent<Collider>();
        look->SetData(hit, {});
        // Setting the value must bring up the view by itself, as no frame runs before the search
        // for it.
        player->RaycastData.Set(look);
        const auto shown = SceneManager::Current().FindObjectOfType(*Types::Find(cursor));
        auto* const view = dynamic_cast<CursorViewBase*>(shown.Get());
        ASSERT_TRUE(view);
        view->Interact();
        // Checked before HideAll, which would close the very windows that several cases wait for,
        // and before the object is destroyed.
        EXPECT_TRUE(isUsed(part));
        ViewsSystem::Instance()->HideAll();
        DestroyNow(object);
        application.Run(0.2);
    }
    for (const LogLine& line : log.Lines())
        EXPECT_NE(line.level, LogLevel::Error) << line.text;
}

TEST_F(CursorTest, InAFightAFingerOpensThingsByTheirSymbolAlone)
{
    using enum ViewConfigID;
    // The touch positions below are in pixels of this size, so it has to be set first.
    Screen::Current().SetSize({1920, 1080});
    // The wolf makes this a fight and stays for the whole test, so the player must not be hurt by
    // it.
    Find<PlayerHealthModel>()->CantRecieveDamage(true);
    const auto enemy = AddObjects(R"([{"template": "animal_wolf", "position": [0, 0, -6]}])").front();
    // Moves a finger in four equal steps with a frame before each, so a drag of 400 pixels
    // advances by 100 at a time. When both points are the same it is a tap that stays in place.
    const auto touch = [this](Vector2 from, Vector2 to)
    {
        Touch(WindowEvent::Kind::FingerDown, from);
        for (const float share : {0.25f, 0.5f, 0.75f, 1.0f})
        {
            application.RunFrame();
            Touch(WindowEvent::Kind::FingerMove, from + (to - from) * share);
        }
        application.RunFrame();
        Touch(WindowEvent::Kind::FingerUp, to);
        application.Run(0.3);
    };
    const Vector2 sky(1400, 900);
    touch(sky, sky); // brings the touch controls
    const std::pair<const char*, ViewConfigID> cases[] = {
        {"CampFire", CampFire},
        {"Furnance", Furnace},
        {"items_loom", Loom},
        {"items_box_wooden_small", InventoryLoot},
        {"Tomb", TombPopup},
        {"CoastChest", CoastLootPopup},
        {"CottageA", HouseBuildingConfig}};
    for (const auto& [thing, window] : cases)
    {
        SCOPED_TRACE(thing);
        const auto isOpen = [window] { return ViewsSystem::Instance()->IsShow(window); };
        const auto object = AddObjects(R"([{"template": ")" + std::string(thing) + "\"}]")[0];
        const Ref<Collider> part = object->GetComponentInChildren<CursorIdentifier>()->GetComponent<Collider>();
        // The template is created at the origin, so the centre of the bounds is the part's offset
        // from its object. With a centre 0.5 above the origin the object is placed 0.5 lower, and
        // the part itself ends up in the middle of the view.
        object->GetTransform().SetPosition(InView(1.5f) - part->GetBounds().center);
        application.Run(0.2);
        const auto cursor = SceneManager::Current().FindObjectOfType<CursorViewExtended>();
        ASSERT_TRUE(cursor);
        const Vector2 symbol = cursor->GetComponent<RectTransform>()->WorldRect().Center();
        touch(symbol, symbol);
        EXPECT_FALSE(isOpen()) << "it came up under a finger that strikes about";
        application.Run(0.3);
        touch(sky, sky);
        EXPECT_FALSE(isOpen()) << "it was a blow";
        // The same tap that failed at first now works. At least 0.2 + 0.3 + 0.3 + 0.3 = 1.1
        // seconds have passed since the thing was placed, so the symbol was there well before the
        // finger came down.
        touch(symbol, symbol);
        EXPECT_TRUE(isOpen());
        ViewsSystem::Instance()->HideAll();
        application.Run(0.5);

        // Drags are tried from the main symbol and from each button inside the cursor, as each of
        // them could swallow the touch.
        std::vector<Vector2> symbols{symbol};
        for (const auto& smaller : cursor->GetGameObject().GetComponentsInChildren<Button>()) // lights a fire
            symbols.push_back(smaller->GetComponent<RectTransform>()->WorldRect().Center());
        for (const Vector2& place : symbols)
        {
            const float heading = Camera::Main()->GetTransform().EulerAngles().y;
            touch(place, place + Vector2(400, 0));
            EXPECT_FALSE(isOpen());
            EXPECT_NE(Camera::Main()->GetTransform().EulerAngles().y, heading)
                << "drags that begin there turn the view";
            // Dragging back the same way turns the view to the thing again, so that the next drag
            // starts with the cursor still in place.
            touch(place + Vector2(400, 0), place);
        }
        DestroyNow(object);
        application.Run(0.2);
    }
}

TEST_F(CursorTest, AClickOnTheRunOpensABoxUnlessThePlayerStrikesAtPrey)
{
    // The chicken is behind the box as seen from the start, so the player runs past the box while
    // he strikes at it.
    const auto chicken = AddObjects(R"([{"template": "animal_chicken", "position": [0, 0, 12]}])").front();
    for (const bool strikesAbout : {true, false})
    {
        SCOPED_TRACE(strikesAbout);
        // The first pass has carried the player forward, and both have to begin from the same
        // spot.
        player->SetPosition({0, 0.05f, 0});
        chicken->SetActive(strikesAbout);
        const auto box = AddObjects(R"([{"template": "items_box_wooden_small", "position": [0.8, 0, 8]}])").front();
        Press(Key::LeftShift);
        Press(Key::W);
        int clicks = 0; // while the box's cursor is shown
        for (int i = 0; i < 20; ++i)
        {
            application.Run(0.1);
            const bool isSeen = bool(Shown<OpenLootCursorView>());
            // With prey about, he clicks on every third step whatever he sees, 7 times in 20
            // steps. Without it, he clicks once, as soon as the box's cursor shows.
            if (strikesAbout ? i % 3 == 0 : isSeen && clicks == 0)
            {
                clicks += isSeen;
                Click();
            }
        }
        // Only clicks made while the cursor was shown are counted. Without one, a box that stayed
        // closed would prove nothing.
        EXPECT_GT(clicks, 0);
        EXPECT_EQ(ViewsSystem::Instance()->IsShow(ViewConfigID::InventoryLoot), !strikesAbout);
        Release(Key::W);
        Release(Key::LeftShift);
        application.Run(1);
        DestroyNow(box);
    }
}

TEST_F(CursorTest, LettingGoOfTheButtonOpensAThingUnlessItHasStruck)
{
    for (const bool hasStruck : {true, false})
    {
        SCOPED_TRACE(hasStruck);
        const auto add = [&]
        {
            const auto box = AddObjects(R"([{"template": "items_box_wooden_small"}])").front();
            box->GetTransform().SetPosition(InView(1.2f));
            application.Run(0.2);
            return box;
        };
        // Either the box is in view before the button goes down, or it appears while the button is
        // held.
        Ref<GameObject> box = hasStruck ? Ref<GameObject>() : add();
        Push({.kind = WindowEvent::Kind::MouseDown});
        // Held for a second in both passes. With nothing in view the hand has time to strike, and
        // the release that follows must then not open the box that has come up meanwhile.
        application.Run(1);
        if (!box)
            box = add(); // as when a felled tree reveals it
        Push({.kind = WindowEvent::Kind::MouseUp});
        application.Run(0.5);
        EXPECT_EQ(ViewsSystem::Instance()->IsShow(ViewConfigID::InventoryLoot), !hasStruck);
        DestroyNow(box);
        application.Run(0.5);
    }
}

TEST_F(CursorTest, TheKeyThatOpensAWindowClosesIt)
{
    using enum ViewConfigID;
    const std::pair<const char*, ViewConfigID> cases[] = {
        {"CampFire", CampFire},
        {"items_box_wooden_small", InventoryLoot},
        {"Tomb", TombPopup},
        {"CottageA", HouseBuildingConfig}};
    for (const auto& [thing, window] : cases)
    {
        SCOPED_TRACE(thing);
        const auto object = AddObjects(R"([{"template": ")" + std::string(thing) + "\"}]")[0];
        const Ref<Collider> part = object->GetComponentInChildren<CursorIdentifier>()->GetComponent<Collider>();
        object->GetTransform().SetPosition(InView(1.5f) - part->GetBounds().center);
        application.Run(0.2);
        // The value is the state expected after the tap: the first E opens the window and the
        // second closes it. The pause gives each change time to finish before it is checked.
        for (const bool isOpen : {true, false})
        {
            Tap(Key::E);
            application.Run(0.6);
            EXPECT_EQ(ViewsSystem::Instance()->IsShow(window), isOpen);
        }
        DestroyNow(object);
        application.Run(0.2);
    }
}

TEST_F(CursorTest, ATapAtTheTableOfAShelterCountsOnce)
{
    struct : Object
    {
        int taps = 0;
        void Hear() { ++taps; }
    } listener;
    // The struct has no name, so its method is reached through decltype. The listener is added
    // before the interaction, as it counts events from then on.
    Find<ShelterUpgradeModel>()->OnInteractWithShelterUpgradeTable.Add(&listener, &decltype(listener)::Hear);
    LookAt(
        R"("CursorIdentifier": {"_cursorID": "TableUpgradeCurcor"}, "TableUpgradeShelterView": {"ShelterModelID": "Ship"})");
    const auto cursor = SceneManager::Current().FindObjectOfType(*Types::Find("ShelterCursorUpgradeView"));
    ASSERT_TRUE(cursor);
    dynamic_cast<CursorViewBase&>(*cursor).Interact();
    EXPECT_EQ(listener.taps, 1);

    const auto shelters = Find<SheltersModel>();
    EXPECT_EQ(shelters->ShelterActive(), ShelterModelID::None);
    // Nobody tells the view which shelter is meant. It must come from the table looked at above,
    // whose id is Ship.
    ViewsSystem::Instance()->Show<ShelterCursorActivateView>(ViewConfigID::ShelterCursorActivate)->OnDownPoint();
    EXPECT_EQ(shelters->ShelterActive(), ShelterModelID::Ship);
}

// The game has no view for this cursor yet.
TEST_F(CursorTest, AThingThatIsWorthACoinIsTakenOnce)
{
    const auto shell = LookAt(R"("StuffPickup": {"_root": "."})");
    // View and controller are put together by hand. Inject must come before Enable, so that the
    // controller has its models when it is given the view.
    auto& view = GameObject::Make("View").AddComponent<PickUpStuffCursorView>();
    auto& controller = GameObject::Make("Controller").AddComponent(*Types::Find("PickUpStuffCursorViewController"));
    Find<Core::InjectionSystem>()->Inject(controller);
    dynamic_cast<IViewController&>(controller).Enable(Ref<IView>(view));
    view.OnDown();
    application.Run(0.1);
    // The reference turns empty when the object is destroyed, so this says that the thing is gone
    // from the world.
    EXPECT_FALSE(shell);
    EXPECT_EQ(SceneManager::Current().FindObjectsOfType<MessageAppendCoinView>().size(), 1u);
    // The view is still there and can be pressed again. The count of messages must stay at 1, as
    // there is nothing left to take.
    view.OnDown();
    application.Run(0.1);
    EXPECT_EQ(SceneManager::Current().FindObjectsOfType<MessageAppendCoinView>().size(), 1u);
}

TEST_F(CursorTest, ADungeonsDoorTellsHowLongItIsLocked)
{
    // Door holds the collider and the cursor but has no position of its own, so moving Gate into
    // view brings it along.
    AddObjects(
        R"([{"name": "Gate", "DungeonEnter": {"_sceneID": "Waterfall", "_doorObject": "./Door", "_solidDoor": "./Solid",
        "_brokenDoor": "./Broken"}, "children": [{"name": "Door", "SphereCollider": {"radius": 0.3}, "InteractableObject": {},
        "CursorIdentifier": {"_cursorID": "ProgressCursor"}}, {"name": "Solid"}, {"name": "Broken"}]}])")[0]
        ->GetTransform()
        .SetPosition(InView(1.2f));
    // All dungeons are locked alike, so the test needn't find out which one belongs to this gate.
    // The end of the wait is stored as a point in time, in ticks, not as a duration.
    for (const auto& dungeon : Find<DungeonsProgressModel>()->DungeonProgressModels())
    {
        dungeon->SetProgressStatus(ProgressStatus::WaitForResetProgress);
        dungeon->SetNextProgressResetTime((Device::Current().UtcNow() + TimeSpan::FromSeconds(125)).ticks);
    }
    application.Run(0.2);
    const Ref<Object> cursor = SceneManager::Current().FindObjectOfType(*Types::Find("ProgressCursorView"));
    ASSERT_TRUE(cursor);
    std::string text;
    for (const auto& label : dynamic_cast<CursorViewBase&>(*cursor).GetGameObject().GetComponentsInChildren<Label>())
        text += label->GetText();
    // 125 seconds are 2 minutes and 5 seconds, and it is still 2 minutes after the short run. The
    // labels are joined and searched for a 2, which leaves their exact format open.
    EXPECT_THAT(text, testing::HasSubstr("2"));
}
