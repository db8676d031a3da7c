/*
 * Builds the table that tells for each view id its classes, its template and its layer. ViewTable
 * goes through the names of the ids once, and MakeRow derives a row from each name and then lets
 * the exception lists override it. The lists are independent of each other: ReceiveDamage, for
 * example, gets its layer from popups and loses its controller through withoutController.
 */
#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "ui/views/ViewsMapper.h"
#include "ui/views/ViewTemplates.h"

namespace Game::Views
{
namespace
{
using enum ViewConfigID;

// The id Loom is shown by a LoomView and its LoomViewController, from the template LoomView.json, on the layer Base;
// ids that end in Window or Popup are on the layer of that name. "Config" at the end of an id is ignored. These lists
// contain the exceptions.

// clang-format off
constexpr ViewConfigID inHud[] = {TreasureHuntLootPopup};
// Being listed here outweighs the ending of the name: TombPopup is on the layer Window although it
// ends in Popup.
constexpr ViewConfigID windows[] = {
    InventoryPlayer, InventoryLoot, Craft, CampFire, Furnace, ShelterPopup, TombPopup, Loom, TutorialDark, Objectives,
    CoastLootPopup, DeadManLootPopup, ConstructionInfoPopupView, TutorialObjectivesDarkScreenConfig,
    OpenConstructionButtonConfig, ConstructionTutorialConfig, TutorialSimpleDarkConfig, HouseBuildingConfig,
    LearnInputConfig
};

// These need an entry because their names don't end in Popup. StarterPackPopupView ends in View,
// for instance, and would otherwise be on the layer Base.
constexpr ViewConfigID popups[] = {
    Settings, Lose, Purchases, VersionControl, DiscordButton, ReceiveDamage, GameSparksStart, GameSparksAccount,
    DeathPlayer, Repair, LoadingCircle, AutoSaveInfo, TutorialDeathPlayer, VersionInfo, SaveInfo, StarterPackPopupView,
    StarterPackInsidePurchases, NoSpaceForSaveExitConfig, TeleporHomeConfig, TutorialFoundationViewConfig,
    FishingLinkConfig, ActivitiesLogConfig, StandInCard
};

// Parts of other views.
constexpr ViewConfigID insideOthers[] = {
    CraftCell, ResourceCost, AddStatEffect, AddStatsEffect, AddCellGold, AddCellWatch, UnlockSlotsGold,
    UnlockSlotsWatch, BoostGoldButton, BoostWatchButton, MessageCraftResource, MessageAppendResource,
    MessageAttentionResource, MessageDestroyResource, MessagesFloatingText, MessageAppendCoin, InfoPanel,
    InfoPanelDefence, InfoPanelFood, InfoPanelMedicine, InfoPanelTool, InfoPanelWeapon, ObjectiveTimeDelay,
    SpawnWaveInfo, TutorialObjective, MessageAppendBlueprint, TutorialCompleted, AttackSessionCompleted, ObjectiveView,
    NotificationObjectiveView, HotRepairingView, EventObjectiveView, InfoPanelEquipmentConfig, BuildingTokenConfig
};

constexpr ViewConfigID firsts[] = {Blood, GodMode};
constexpr ViewConfigID overAll[] = {
    Black, NotificationContainer, ScenesTransition, EncountersDebugConfig, DragItemConfig, TaskViewConfig, RefusalConfig,
    TeleportEffectConfig
};

// These rows get an empty controller name, which ViewsSystem takes as "show the view alone".
// Without an entry here, a controller class that can't be found keeps the view from being shown.
constexpr ViewConfigID withoutController[] = {
    DeathFader, DividePopup, CraftCell, ShelterCursorBuy, ResourceCost, AddStatEffect, AddStatsEffect, CreatureHealth,
    ReceiveDamage, AddCellGold, AddCellWatch, UnlockSlotsGold, UnlockSlotsWatch, BoostGoldButton, BoostWatchButton,
    Black, MessageCraftResource, MessageAppendResource, MessageAttentionResource, MessageDestroyResource,
    MessagesFloatingText, MessageAppendCoin, GodMode, MessageAppendBlueprint, HotRepairingView, TreasureShovel,
    InternerError, HuntDebug, AttackWarningPopup, QuestionPopupConfig, BuildingTokenConfig
};
// clang-format on

struct OtherNames
{
    ViewConfigID id{};
    enum ViewID ViewID = ViewID::None; // of a template that is shared, or named otherwise
    // Null keeps the name that the rule has made. Both strings are looked up as class names only
    // when the view is shown, so they have to match the registered spelling exactly, however odd
    // it looks.
    const char* view = nullptr;
    const char* controller = nullptr;
};
// MakeRow uses the first entry with a matching id, so everything that differs for an id belongs in
// one entry.
constexpr OtherNames otherNames[] = {
    {.id = ShelterCursorBuy, .ViewID = ViewID::ShelterCursor, .view = "ShelterCursorBuyView"},
    {.id = Blood, .view = "BloodEffectView", .controller = "BloodEffectViewController"},
    {.id = VersionControl, .view = "VersionControlPopupView"},
    {.id = BoostGoldButton, .view = "BoostButtonGoldView"},
    {.id = BoostWatchButton, .view = "BoostButtonWatchView"},
    {.id = RatePopup, .view = "RateMeView", .controller = "RateMeViewController"},
    {.id = ObjectiveButton, .view = "ObjectivesButtonView", .controller = "ObjectivesButtonViewController"},
    {.id = NoSpaceForSavePopup, .controller = "NoSpaceForSaveGamePopupViewController"},
    {.id = SpawnWaveInfo, .ViewID = ViewID::ObjectiveInfo, .controller = "ObjectiveInfoViewController"},
    {.id = TutorialObjective,
     .ViewID = ViewID::ObjectiveProcess,
     .controller = "TutorialObjectiveProcessViewController"},
    {.id = TutorialCompleted, .ViewID = ViewID::TutorialComplete, .controller = "TutorialCompletedController"},
    {.id = AttackSessionCompleted,
     .view = "AttackSessionCompleteView",
     .controller = "AttackSessionCompletedController"},
    {.id = NotificationObjectiveView, .ViewID = ViewID::ObjectiveProcess},
    {.id = OpenLootHealthCursor, .controller = "OpenLootCursorHealthViewController"},
    {.id = FishingPulling, .view = "FishingPullView", .controller = "FishingPullViewController"},
    {.id = EventObjectiveView, .ViewID = ViewID::ObjectiveProcess, .controller = "EventObjectiveProcessViewController"},
    {.id = StarterPackInsidePurchases,
     .ViewID = ViewID::StarterPackView,
     .controller = "StarterPackPopupViewController"},
    {.id = OpenCoastLootCursor, .ViewID = ViewID::OpenTreasureLootCursor},
    {.id = CoastLootPopup, .ViewID = ViewID::TreasureLootPopup},
    {.id = TreasureHuntInit, .view = "TrasureHuntInitView", .controller = "TrasureHuntInitViewController"},
    {.id = TreasureShovel, .view = "TreasureHuntShovelIndicatorView"},
    {.id = InternerError, .view = "InternetErrorView"},
    {.id = HuntDebug, .view = "TreasureHuntDebugView"},
    {.id = ScenesTransition, .view = "EnvironmentLoadingView", .controller = "EnvironmentLoadingViewController"},
    {.id = DeadManLootPopup, .ViewID = ViewID::TreasureLootPopup},
    {.id = DeadManLootCursor,
     .ViewID = ViewID::OpenTreasureLootCursor,
     .controller = "OpenDeadManLootCursorViewController"},
    {.id = TreasureHuntLootPopup, .ViewID = ViewID::TreasureLootPopup},
    {.id = PlacePartButton, .ViewID = ViewID::PlaceButton},
    {.id = RotatePartButton, .ViewID = ViewID::RotateButton},
    {.id = NoSpaceForSaveExitConfig,
     .view = "NoSpaceForSaveExitPopupView",
     .controller = "NoSpaceForSaveGameExitPopupViewController"},
    {.id = ShelterAttackModeConfig, .ViewID = ViewID::ObjectiveAttackProcess},
    {.id = RequiredItemsCursorViewConfig,
     .ViewID = ViewID::RequiredItems,
     .view = "ItemsRelatedInteractableCursorView",
     .controller = "ItemsRelatedInteractableCursorViewController"},
    {.id = OpenConstructionButtonConfig,
     .ViewID = ViewID::ConstructionInfoPopupView,
     .controller = "OpenConstructionViewController"},
    {.id = RecivedQuestItemConfig,
     .ViewID = ViewID::SpecialMessage,
     .controller = "RecivedQuestItemMessageViewController"},
    {.id = RefusalConfig, .ViewID = ViewID::SpecialMessage, .controller = "RecivedQuestItemMessageViewController"},
    {.id = QuestRequiredItemsCursorViewConfig,
     .ViewID = ViewID::RequiredItems,
     .view = "ItemsRelatedInteractableCursorView",
     .controller = "QuestItemRelatedInteractableCursorViewController"},
    {.id = LowPerformancePopupConfig, .ViewID = ViewID::QuestionPopup, .controller = "LowPerformanceViewController"},
    {.id = UserIDQuestionPopupConfig, .ViewID = ViewID::QuestionPopup},
    {.id = PlaceReplacedButtonConfig, .ViewID = ViewID::PlaceButton},
};

// Expects the name without "Config": LowPerformancePopupConfig arrives as LowPerformancePopup and
// so gets the layer Popup.
LayerID LayerOf(ViewConfigID id, std::string_view name)
{
    // Searched from first to last before the name is looked at; an id in two lists would get the
    // layer of the earlier one.
    const std::pair<std::span<const ViewConfigID>, LayerID> lists[] = {
        {inHud, LayerID::Base},        {windows, LayerID::Window}, {popups, LayerID::Popup},
        {insideOthers, LayerID::None}, {firsts, LayerID::First},   {overAll, LayerID::Over},
    };
    for (const auto& [ids, layer] : lists)
        if (std::ranges::find(ids, id) != ids.end())
            return layer;
    if (name.ends_with("Window"))
        return LayerID::Window;
    return name.ends_with("Popup") ? LayerID::Popup : LayerID::Base;
}

// Tries the whole name first, since some ids of templates end in View themselves, such as
// TaskView. Only then is the ending of four letters cut off. None, the starting value, stands for
// no match, and the template is then named like the view.
ViewID FindViewID(std::string_view name)
{
    ViewID id = ViewID::None;
    if (!ParseEnum(name, id) && name.ends_with("View"))
        ParseEnum(name.substr(0, name.size() - 4), id);
    return id;
}

// Works in a fixed order: shorten the name, derive everything from it, apply otherNames, and clear
// the controller last.
ViewConfigData MakeRow(ViewConfigID id, std::string_view name)
{
    // Has to come first, as the class names, the template and the layer are all derived from the
    // shortened name.
    if (name.ends_with("Config"))
        name.remove_suffix(6);
    // Loom becomes LoomView and LoomViewController. TaskViewConfig, shortened to TaskView, gets no
    // second "View" and becomes TaskView and TaskViewController.
    const std::string view = std::string(name) + (name.ends_with("View") ? "" : "View");
    ViewConfigData row{id, FindViewID(name), view, view + "Controller", LayerOf(id, name)};
    if (const auto other = std::ranges::find(otherNames, id, &OtherNames::id); other != std::end(otherNames))
    {
        if (other->ViewID != ViewID::None)
        {
            // A shared template brings its view class along, but not its controller.
            // CoastLootPopup gets the view TreasureLootPopupView here and keeps the controller
            // CoastLootPopupViewController. The id must be stored before the next line, which
            // reads it from the row.
            row.ViewID = other->ViewID;
            row.View = ViewTemplateName(row);
        }
        // Comes after the template's id, so that an entry can have both.
        // RequiredItemsCursorViewConfig first gets RequiredItemsView and then
        // ItemsRelatedInteractableCursorView as its class, while its template is still
        // RequiredItemsView.
        if (other->view)
            row.View = other->view;
        if (other->controller)
            row.Controller = other->controller;
    }
    // The rule has given every row a controller name by now, so it is removed at the end.
    // ShelterCursorBuy would otherwise ask for ShelterCursorBuyViewController.
    if (std::ranges::find(withoutController, id) != std::end(withoutController))
        row.Controller.clear();
    return row;
}
} // namespace

std::span<const ViewConfigData> ViewTable()
{
    // Made on the first call and not changed afterwards, so the returned span and references to
    // its rows stay valid between calls.
    static const std::vector<ViewConfigData> rows = []
    {
        std::vector<ViewConfigData> made;
        // Zero is None and gets no row. ViewsMapper::Item expects id n at index n - 1, which holds
        // only while the ids follow each other from 1 without gaps and are listed in that order.
        for (const auto& [number, name] : NamesOf(ViewConfigID()))
            if (number != 0)
                made.push_back(MakeRow(static_cast<ViewConfigID>(number), name));
        return made;
    }();
    return rows;
}
} // namespace Game::Views
