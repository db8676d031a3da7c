/*
 * Listens for health changes and plays the hit animation for losses only, with the loss as the
 * weight of layer 1: a change of -30 gives 0.3, while healing is ignored.
 */
#include "core/player/EntityEventHandler.h"
#include "engine/animation/Animator.h"

// Makes creatures flinch as strongly as they are hit.
class AIAnimator : public Sundrift::EntityBehaviour
{
public:
    void Start() override
    {
        m_Animator = GetComponent<Animator>();
        Entity()->ChangeHealth.AddListener(this, &AIAnimator::OnChangeHealth);
    }

private:
    void OnChangeHealth(Sundrift::HealthEventData data)
    {
        if (data.Delta >= 0)
            return;
        m_Animator->SetLayerWeight(1, -data.Delta / 100);
        m_Animator->SetTrigger("Get Hit");
    }

    Ref<Animator> m_Animator;
};
REGISTER_TYPE(AIAnimator)
