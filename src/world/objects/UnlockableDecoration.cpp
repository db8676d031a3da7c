#include "control/player/PlayerEventHandler.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/LocalizationKeyID.h"
#include "core/ModelsSystem.h"
#include "engine/math/Math.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "story/quests/MedallionsModel.h"
#include "ui/localization/LocalizationModel.h"
#include "world/interactables/ClosedThing.h"
#include "world/markers/SideTask.h"
#include "world/markers/TokenTarget.h"

namespace Game
{
using Models::LocalizationModel;
using Models::MedallionsModel;
using Models::PlayerScenesModel;

// Shows a decoration of its scene once the player has found enough medallions. A marker then leads him there.
class UnlockableDecoration : public Component, public ISideTask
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
    bool IsAside() const override { return true; }
    std::string Words() const override
    {
        return Core::Model<LocalizationModel>()->GetString(LocalizationKeyID::Text_Monument);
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
        if (!_mark && Core::Model<MedallionsModel>()->IsMonumentNew(_medalionsNeeded))
            StartRoutine(LeadThere());
    }
    Routine LeadThere()
    {
        constexpr int looks = 28;  // of the marker
        constexpr float near = 12; // metres
        _mark = Ref(_view->AddComponent<TokenTarget>());
        _mark->SetLooks(looks);
        const Transform& player = Core::Model<Sundrift::PlayerEventHandler>()->GetTransform();
        while (Math::Distance(player.Position(), GetTransform().Position()) > near)
            co_await Seconds(0.5f);
        _mark->SetEnabled(false);
        Core::Model<MedallionsModel>()->VisitMonument(_medalionsNeeded);
    }

    int _medalionsNeeded = 0;
    Ref<GameObject> _view;
    Ref<GameObject> _sign; // tells how many medallions are missing, or none
    Ref<TokenTarget> _mark;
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
