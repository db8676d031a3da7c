/*
 * Keeps one object in the world in step with the state of one shelter. The shelter's own events,
 * the dock's completion and a newly active quest lead to Show, directly or through SetUpView and
 * ShowLevel. Show replaces the object and hands its core on to the ShelterModel and the
 * TargetsModel. OnEnable has to find the model first, since the later steps read _shelter without
 * a check.
 */
#include "base/building/BuildingHealthModel.h"
#include "base/placement/MakeRoom.h"
#include "base/shelter/SheltersModel.h"
#include "base/shelter/ShelterViews.h"
#include "base/village/dock/ConstructionDockModel.h"
#include "core/ModelsSystem.h"
#include "creatures/states/Targets.h"
#include "engine/scene/Template.h"
#include "persistence/StorageModel.h"
#include "story/quests/QuestsModel.h"

namespace Game
{
using namespace Models;
using namespace Views;

// Shows a shelter as it is: nothing before its dock is built, a wreck until it is bought, then its level. Its object is
// made anew after each purchase, upgrade and death.
class ShelterController : public Component
{
public:
    const Ref<ShelterLevelView>& ViewLevelCurrent() const { return _viewLevelCurrent; } // none for the wreck
    const Ref<GameObject>& ViewObjctCurrent() const { return _viewObjctCurrent; }

    void OnEnable() override
    {
        using Self = ShelterController;
        _shelter = (*Core::Model<ShelterModelsProvider>())[_shelterModelID];
        Listen(_shelter->OnBuy, &Self::OnBuy);
        Listen(_shelter->OnPreUpgrade, &Self::OnPreUpgrade);
        Listen(_shelter->OnDeath, &Self::OnDeath);
        Listen(Core::Model<ConstructionDockModel>()->OnDockBuilded, &Self::SetUpView);
        Listen(Core::Model<QuestsModel>()->OnActivateQuest, &Self::OnActivateQuest);
    }
    void Start() override { SetUpView(); }
    void OnDestroy() override
    {
        if (const auto targets = Core::Model<TargetsModel>()) // none while the game shuts down
            targets->SetShelterTarget({});
    }
    void Describe(Fields& fields) override
    {
        fields("ShelterModelID", _shelterModelID);
        fields("_default", _default);
        fields("_levels", _levels);
        fields("_shelterView", _shelterView);
    }

private:
    bool IsBuyed() const { return Core::Model<SheltersModel>()->IsBuyed(_shelterModelID); }

    void SetUpView()
    {
        // An empty source still goes through Show, so that an earlier object is removed and the
        // shelter target is cleared.
        if (!Core::Model<ConstructionDockModel>()->DockBuilded())
            return Show({});
        if (IsBuyed())
            ShowLevel();
        else
            Show(_default);
    }
    void ShowLevel()
    {
        // A level outside the range is moved to its nearer end: with three upgrade prices LevelMax
        // is 3, and a level of 5 shows _levels[3]. The list needs LevelMax + 1 entries, or at()
        // throws.
        Show(_levels.at(static_cast<std::size_t>(std::clamp(_shelter->Level(), 0, _shelter->LevelMax())))
                 ->GetGameObject());
    }
    void Show(const Ref<GameObject>& source)
    {
        if (_viewObjctCurrent)
            Destroy(_viewObjctCurrent);
        _viewObjctCurrent = source ? Ref(Instantiate(*source, _shelterView->Container())) : Ref<GameObject>();
        if (_viewObjctCurrent)
            MakeRoomFor(*_viewObjctCurrent, GetTransform().Right()); // the shore
        _viewLevelCurrent = _viewObjctCurrent ? _viewObjctCurrent->GetComponent<ShelterLevelView>() : nullptr;
        const Ref<Transform> core = _viewLevelCurrent ? _viewLevelCurrent->ContainerTarget() : nullptr;
        // Without a core the model keeps its last position, while the target below is set to none.
        if (core)
            _shelter->SetLevelData(core->Position());
        Core::Model<TargetsModel>()->SetShelterTarget(core ? core->GetComponent<Target>() : nullptr);
    }
    Ref<BuildingHealthModel> Health() const
    {
        return _viewObjctCurrent ? _viewObjctCurrent->GetComponentInChildren<BuildingHealthModel>() : nullptr;
    }

    void OnBuy() { ShowLevel(); }
    // The new level is as damaged as the old one.
    void OnPreUpgrade()
    {
        // This has to be read before ShowLevel, which replaces the object that Health searches.
        // ShelterModel::Upgrade has raised the level by now, so ShowLevel already picks the new
        // one.
        const Ref<BuildingHealthModel> old = Health();
        // With 30 of 120 left the share is 0.25, and a new maximum of 200 gives 50. Without an old
        // health, or with a maximum of 0, the new level starts at full health and nothing is
        // divided by zero.
        const float share = old && old->HealthMax() > 0 ? old->Health() / old->HealthMax() : 1;
        ShowLevel();
        if (const Ref<BuildingHealthModel> health = Health())
            health->SetHealth(share * health->HealthMax());
    }
    void OnDeath()
    {
        // The records belong to the old object's health, so they are cleared while Health can
        // still find it. The level is kept in the ShelterModel and isn't touched.
        if (const Ref<BuildingHealthModel> health = Health())
            for (const auto& record : health->Uniques())
            {
                const auto storage = Core::Model<Core::Storage::StorageModel>();
                storage->Clear(*record);
                storage->Untracking(*record);
            }
        ShowLevel();
    }
    // The shelter's level follows the chapter of the story.
    void OnActivateQuest()
    {
        // Chapter 5 with a LevelMax of 3 gives level 3.
        const int level = std::clamp(Core::Model<QuestsModel>()->GetChapter(), 0, _shelter->LevelMax());
        if (level == _shelter->Level())
            return;
        _shelter->Temp_SetLevel(level);
        // Temp_SetLevel sends OnUpgrade, which this class doesn't listen to, so the view is
        // renewed here. SetUpView also covers a shelter that isn't bought or has no dock yet.
        SetUpView();
    }

    ShelterModelID _shelterModelID = ShelterModelID::None;
    Ref<GameObject> _default;                   // the wreck
    std::vector<Ref<ShelterLevelView>> _levels; // from level 0
    Ref<ShelterView> _shelterView;

    Ref<ShelterModel> _shelter;
    Ref<ShelterLevelView> _viewLevelCurrent;
    Ref<GameObject> _viewObjctCurrent;
};
REGISTER_TYPE(ShelterController)
} // namespace Game
