#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterUpgradeModel.h"
#include "core/ModelsSystem.h"
#include "crafting/stations/Stations.h"
#include "engine/scene/SceneEvent.h"
#include "story/quests/SideQuestsModel.h"
#include "world/dungeons/BombDestroyEnter.h"
#include "world/mineables/MinebleFractureObject.h"

// Components that check the rest of the game before a stage goes on.
namespace Game::QuestSystem::Map::Extra
{

// Checks on request whether the bombed entrance of this place is open three seconds later.
class BombCheck : public Component
{
public:
    void Check() { StartRoutine(CheckLater()); }
    void Describe(Fields& fields) override { fields("onCheckPassed", onCheckPassed); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Check", &BombCheck::Check);
    }

private:
    Routine CheckLater()
    {
        co_await Seconds(3);
        const auto entrance = SceneManager::Current().FindObjectOfType<BombDestroyEnter>();
        if (entrance && entrance->IsOpen())
            onCheckPassed();
    }

    SceneEvent onCheckPassed;
};
REGISTER_TYPE(BombCheck)

// Reports that a rock is used up, even if that happened before the stage began.
class MinebleFractureDepletedCheck : public Component
{
public:
    void OnEnable() override
    {
        if (_isStarted)
            Begin();
    }
    // By now the rock has loaded its saved state.
    void Start() override
    {
        _isStarted = true;
        Begin();
    }
    void Describe(Fields& fields) override
    {
        fields("minebleFractureObject", minebleFractureObject);
        fields("OnDepleted", OnDepleted);
    }

private:
    void Begin()
    {
        if (minebleFractureObject->ResourceValue() <= 0)
            OnDepleted();
        else
            Listen(minebleFractureObject->Depleted, &MinebleFractureDepletedCheck::OnRockDepleted);
    }
    void OnRockDepleted(const RaycastHit&, const Ray&) { OnDepleted(); }

    Ref<MinebleFractureObject> minebleFractureObject;
    SceneEvent OnDepleted;
    bool _isStarted = false;
};
REGISTER_TYPE(MinebleFractureDepletedCheck)

// Checks whether the ship has reached the level that this quest leads to.
class ShelterCutscene : public Component
{
public:
    void Check()
    {
        (Core::Model<Models::ShelterUpgradeModel>()->UpgradedInThisChapter() ? onUpgraded : onNotUpgraded)();
    }
    void Describe(Fields& fields) override
    {
        fields("onNotUpgraded", onNotUpgraded);
        fields("onUpgraded", onUpgraded);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Check", &ShelterCutscene::Check);
    }

private:
    SceneEvent onNotUpgraded;
    SceneEvent onUpgraded;
};
REGISTER_TYPE(ShelterCutscene)

// Reports that the wreck is bought, even if that happened before the stage began.
class ShelterIsBought : public Component
{
public:
    void OnEnable() override
    {
        const auto shelters = Core::Model<Models::SheltersModel>();
        if (shelters->IsBuyed(ShelterModelID::Ship))
            _onBought();
        else
            Listen(shelters->OnBuy, &ShelterIsBought::OnBuy);
    }
    void Describe(Fields& fields) override { fields("onBought", _onBought); }

private:
    void OnBuy(Ref<Models::ShelterModel>) { _onBought(); }

    SceneEvent _onBought;
};
REGISTER_TYPE(ShelterIsBought)

// Reports the end of a side quest, even if that happened long ago.
class SideQuestCompleateCheck : public Component
{
public:
    void OnEnable() override { StartRoutine(Begin()); }
    void Check()
    {
        if (Core::Model<Models::SideQuestsModel>()->IsQuestCompleated(sideQuest))
            onCompleate();
    }
    void Describe(Fields& fields) override
    {
        fields("onCompleate", onCompleate);
        fields("sideQuest", sideQuest);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("Check", &SideQuestCompleateCheck::Check);
    }

private:
    Routine Begin()
    {
        co_await NextFrame();
        if (!IsActiveAndEnabled())
            co_return;
        Listen(Core::Model<Models::SideQuestsModel>()->OnCompleate, &SideQuestCompleateCheck::OnSideQuestCompleate);
        Check();
    }
    void OnSideQuestCompleate(Ref<Data::QuestData>) { Check(); }

    SceneEvent onCompleate;
    Ref<Data::QuestData> sideQuest;
};
REGISTER_TYPE(SideQuestCompleateCheck)

// Calls its event each time its stage begins, and when a game is loaded in that stage.
class StageBegins : public Component
{
public:
    void OnEnable() override { _onBegin(); }
    void Describe(Fields& fields) override { fields("onBegin", _onBegin); }

private:
    SceneEvent _onBegin;
};
REGISTER_TYPE(StageBegins)

// Reports when a certain dish is cooked on a fire, wherever the dish goes then.
class DishIsCooked : public Component
{
public:
    void OnEnable() override { Listen(Core::Model<Models::CampFiresModel>()->OnCookItem, &DishIsCooked::OnCookItem); }
    void Describe(Fields& fields) override
    {
        fields("itemName", _itemName);
        fields("onCooked", _onCooked);
    }

private:
    void OnCookItem(const std::string& itemName, int)
    {
        if (itemName == _itemName)
            _onCooked();
    }

    std::string _itemName;
    SceneEvent _onCooked;
};
REGISTER_TYPE(DishIsCooked)
} // namespace Game::QuestSystem::Map::Extra
