/*
 * Keeps a decoration hidden until its environment has loaded, then shows or hides it by comparing
 * the collected medallions with a threshold. A newly collected medallion and a loaded environment
 * lead to the same refresh.
 */
#include "control/scenes/PlayerScenesModel.h"
#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "story/quests/MedallionsModel.h"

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
    void Describe(Fields& fields) override
    {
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
        // Until the flag is set, the view stays hidden as Awake left it. With 3 medallions needed,
        // 2 hide it and 3 show it.
        if (environmentLoaded)
            _view->SetActive(Core::Model<MedallionsModel>()->Collected() >= _medalionsNeeded);
    }

    int _medalionsNeeded = 0;
    Ref<GameObject> _view;
    bool environmentLoaded = false;
};
REGISTER_TYPE(UnlockableDecoration)
} // namespace Game
