/*
 * Passes the run state from PlayerRunModel to an animator as its bool "Run". The event only says
 * that something changed, so the handler reads the state from the model.
 */
#include "control/player/PlayerEventHandler.h"
#include "control/player/PlayerRunModel.h"
#include "core/ModelsSystem.h"
#include "engine/animation/Animator.h"

using Game::Models::PlayerRunModel;

namespace Sundrift
{
// Tells the camera's animator whether the player runs.
class CameraAnimator : public PlayerBehaviour
{
public:
    void OnEnable() override
    {
        // Fetched before Listen, which needs the model's event.
        _runModel = Core::Model<PlayerRunModel>();
        Listen(_runModel->OnChangeIsRun, &CameraAnimator::OnChangeIsRun);
    }
    void Describe(Fields& fields) override { fields("m_Animator", m_Animator); }

private:
    void OnChangeIsRun() { m_Animator->SetBool("Run", _runModel->IsRun()); }

    Ref<Animator> m_Animator;
    Ref<PlayerRunModel> _runModel;
};
REGISTER_TYPE(CameraAnimator)
} // namespace Sundrift
