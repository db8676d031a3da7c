#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "story/quests/MedallionsModel.h"
#include "world/interactables/ClosedThing.h"

namespace Game
{
using Models::MedallionsModel;
using Models::PlayerScenesModel;

// Shows a decoration of its scene once the player has found enough medallions.
class UnlockableDecoration : public Component
{
public:
    void Awake() override { _view->SetActive(false); }
    void OnEnable() override
    {
        Listen(Core::Model<MedallionsModel>()->OnCollect, &UnlockableDecoration::RefreshView);
        Listen(Core::Model<PlayerScenesModel>()->OnEnvironmentLoaded, &UnlockableDecoration::OnEnvironmentLoaded);
        RefreshView();
    }
    std::string CountText() const
    {
        return Text::Format("{0}/{1}", Core::Model<MedallionsModel>()->Collected(), _medalionsNeeded);
    }
    void Describe(Fields& fields) override
    {
        fields("_sign", _sign);
        fields("_medalionsNeeded", _medalionsNeeded);
        fields("_view", _view);
    }

private:
    void OnEnvironmentLoaded()
    {
        environmentLoaded = true;
        RefreshView();
    }
    void RefreshView()
    {
        if (!environmentLoaded)
            return;
        const bool isUnlocked = Core::Model<MedallionsModel>()->Collected() >= _medalionsNeeded;
        _view->SetActive(isUnlocked);
        if (_sign)
            _sign->SetActive(!isUnlocked);
    }

    int _medalionsNeeded = 0;
    Ref<GameObject> _view;
    Ref<GameObject> _sign; // tells how many medallions are missing, or none
    bool environmentLoaded = false;
};
REGISTER_TYPE(UnlockableDecoration)

// The stone of such a decoration, for players who look at it.
class MedallionSign : public ClosedThing
{
public:
    LocalizationKeyID Words() const override { return LocalizationKeyID::Collectable_Medallions; }
    std::string CountText() const override
    {
        return GetGameObject().GetComponentInParent<UnlockableDecoration>()->CountText();
    }
};
REGISTER_TYPE(MedallionSign)
} // namespace Game
