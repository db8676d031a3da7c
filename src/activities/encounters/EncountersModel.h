/*
 * Declares the owner of the encounters and the settings they are made from. Designers fill a slot
 * with a record, a config and, for special encounters, a reward and signs for the player; Build
 * turns the slots into shared encounter objects. The lists are handed out read-only, together with
 * the chances and times that dice are set up with. The dice themselves are kept here but assigned
 * from outside. EncountersViewModel is a separate component that relays messages and refreshes
 * through events.
 */
#pragma once

#include "activities/encounters/EncounterEvents.h"
#include "activities/encounters/ProgressiveSmartDice.h"
#include "activities/encounters/SpawnPoints.h"
#include "activities/encounters/SpecialEncounter.h"

namespace Game::Encounters
{
// All encounters of the game, built from their configs and saved records.
class EncountersModel : public EncounterEvents, public IActivityLogEnterencesModel
{
public:
    // Has no fields of its own: the progress of encounters is saved in the records of the slots.
    class Data : public Core::Storage::DataBase
    {
    };
    struct Config
    {
        Ref<EncounterBaseModel> _model;
        Ref<EncounterConfig> _config;
        Ref<EncounterConfig> _debugConfig;
        bool _useDebugConfig = false; // only works in a development build
        bool _init = true;            // if false, this encounter doesn't exist
        Ref<EncounterConfig> config() const;
        void Describe(Fields& fields);
    };
    struct SpecialConfig
    {
        Ref<SpecialEncounterModel> _model;
        Ref<EncounterConfig> _config;
        Ref<EncounterConfig> _debugConfig;
        bool _useDebugConfig = false;
        LootGroupID _lootGroup = LootGroupID::None;
        std::string _icon;
        Ref<GameObject> _marker; // a template with a GuestMark
        bool _init = true;
        Ref<EncounterConfig> config() const { return _useDebugConfig ? _debugConfig : _config; }
        void Describe(Fields& fields);
    };
    using List = std::vector<std::shared_ptr<IEncounter>>;
    using SpecialList = std::vector<std::shared_ptr<ISpecialEncounter>>;

    // These references stay valid through a Reset, but the contents are replaced, so don't keep
    // iterators or positions across one.
    const List& LocationEncounters() const { return _locationEncounters; }
    const List& TimeEncounters() const { return _timeEncounters; }
    const SpecialList& SpecialEncounters() const { return _specialEncounters; }
    // Both are null until they are assigned, so test them before use.
    std::shared_ptr<ProgressiveSmartDice> locationEncounterDice, timeEncounterDice; // set by the controllers

    // These getters read the config at each call and don't check it, so both config assets must be
    // set.
    float LocationEncounterBaseChance() const { return _locationEncountersConfig->baseChance(); }
    float LocationEncounterChanceStep() const { return _locationEncountersConfig->chanceStep(); }
    float TimeEncounterBaseChance() const { return time_EncountersConfig->baseChance(); }
    float TimeEncounterChanceStep() const { return time_EncountersConfig->chanceStep(); }
    float TimeEncounterUpdateTime() const { return time_EncountersConfig->diceRerollTime(); }
    float TimeEncounterFirstUpdateTime() const { return time_EncountersConfig->firstDiceRollTime(); }
    static Ref<Encounters::BoarWaypontsProvider> BoarWaypontsProvider();

    // The model's own methods don't raise this event, so whoever changes the number of activities
    // has to call this.
    void AvaliableActivitiesCountUpdated() { OnActivitiesCountChanged(); }
    // Picks one of those that can occur, by weight; none if there is none.
    static std::shared_ptr<IEncounter> GetRandomAvaliableEncounter(const List& encounters);
    // Ends the active ones. If one fails, the others are still ended.
    template <class Encounter>
    static void DeactivateEncounters(const std::vector<std::shared_ptr<Encounter>>& encounters)
    {
        // The copy turns special encounters into the common type, as vectors of different pointer
        // types don't convert. It also keeps the encounters alive if the original list changes
        // during the walk.
        Deactivate(List(encounters.begin(), encounters.end()));
    }
    void Reset(); // for the developers' menu

    std::vector<Ref<Models::IPushNotificationProducer>> GetPushNotificationProducers();
    std::vector<ActivityLogEnterenceData> GetActivitiesEnterences() override;

    Event<> OnActivitiesCountChanged;

    void Describe(Fields& fields) override;

protected:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    void OnInited() override;

private:
    static void Deactivate(const List& encounters);
    // The size must match the entries: one too many doesn't compile, while one too few leaves an
    // empty reference at the end, which OnInited would then use.
    std::array<Ref<EncounterBaseModel>, 7> OrderedModels() const; // all except those of the boars
    void Build();
    void OnNewLife();

    std::shared_ptr<Data> _data = Share<Data>();
    Ref<LocationEncountersConfig> _locationEncountersConfig;
    Ref<TimeEncounterConfig> time_EncountersConfig;
    Config location_Encounter_1, location_Encounter_2, location_group_1, time_progressiveEncounter_1;
    SpecialConfig special_bossEncounter_1, special_chest_1, special_chest_2, special_movingGroup_1;

    // Filled by Build alone. They own the encounters jointly with whoever has taken a pointer from
    // them.
    List _locationEncounters, _timeEncounters;
    SpecialList _specialEncounters;
};

// Data about encounters for the developers' view.
class EncountersViewModel : public Component
{
public:
    bool IsShow() const { return _isShow; }
    void SetShow(bool isShow);
    void Switch() { SetShow(!_isShow); }
    // The message is only a view of the caller's text, so a listener that keeps it must copy it.
    void PresentEventMessage(std::string_view message, bool isPositive) { OnPresentEventMessage(message, isPositive); }
    void Refresh() { OnRefresh(); }

    Event<> OnShowChanged;
    Event<std::string_view, bool> OnPresentEventMessage;
    Event<> OnRefresh;

private:
    bool _isShow = false;
};
} // namespace Game::Encounters
