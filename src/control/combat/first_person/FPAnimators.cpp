/*
 * Turns what happens to the object in the player's hand into animator parameters and camera
 * shakes. Awake finds the components and subscribes to their events, and OnEnable sends the
 * playing speeds to the animator. The derived classes add the events of melee weapons, shovels and
 * crossbows, and call the base method first, since it is the base Awake that makes sure of
 * m_Animator. OnEnable uses that reference without a check, so Awake has to run before it.
 */
#include "control/cameras/CameraShake.h"
#include "control/combat/first_person/FPShooters.h"
#include "control/combat/first_person/FPTools.h"
#include "engine/animation/Animator.h"
#include "engine/log/Log.h"

namespace Sundrift
{
// Animates the object in the hand when it is drawn and put away.
class FPAnimator : public PlayerBehaviour
{
public:
    void Awake() override
    {
        m_Initialized = true;
        // An animator set through Describe takes precedence; the one on this object is just the
        // fallback.
        if (!m_Animator)
            m_Animator = GetComponent<Animator>();
        _object = GetComponent<FPObject>();
        // Without an FPObject there is no drawing or holstering to follow, but the speeds are
        // still set.
        if (_object)
        {
            _object->Draw.AddListener(this, &FPAnimator::OnDraw);
            _object->Holster.AddListener(this, &FPAnimator::OnHolster);
        }
        if (const Ref<PlayerEventHandler> player = Player())
            player->Respawn.AddListener(this, &FPAnimator::OnRespawn);
    }
    // Set each time the object is drawn, since an animator that was put away starts anew.
    void OnEnable() override
    {
        m_Animator->SetFloat("Draw Speed", m_DrawSpeed);
        m_Animator->SetFloat("Holster Speed", m_HolsterSpeed);
    }
    void Describe(Fields& fields) override
    {
        fields("m_Animator", m_Animator);
        fields("m_DrawSpeed", m_DrawSpeed);
        fields("m_HolsterSpeed", m_HolsterSpeed);
    }

protected:
    // Finds the component that this animator is made for. Without it, there is only a complaint in the log.
    template <class Kind>
    Ref<Kind> Find(const char* complaint) const
    {
        const Ref<Kind> kind = GetComponent<Kind>();
        if (!kind)
            Log::Error(complaint);
        // May be empty, so callers test it before they subscribe.
        return kind;
    }

    Ref<Animator> m_Animator;

private:
    void OnDraw() { m_Animator->SetTrigger("Draw"); }
    void OnHolster() { m_Animator->SetTrigger("Holster"); }
    void OnRespawn()
    {
        // The listener is added in Awake and not in OnEnable, so a respawn may be reported while
        // the object is put away. Then there is nothing to draw.
        if (_object && _object->IsEnabled())
            OnDraw();
    }

    float m_DrawSpeed = 1;
    float m_HolsterSpeed = 1;
    bool m_Initialized = false;
    Ref<FPObject> _object;
};
REGISTER_TYPE(FPAnimator)

class FPMeleeAnimator : public FPAnimator
{
public:
    void Awake() override
    {
        FPAnimator::Awake();
        m_Melee = Find<FPMelee>("The animator is of type Melee, but no Melee script found on this game object!");
        // The object can still be drawn and holstered without its FPMelee; only the reactions to
        // blows are missing.
        if (!m_Melee)
            return;
        m_Melee->m_MeleeAttack.AddListener(this, &FPMeleeAnimator::OnAttack);
        m_Melee->m_Miss.AddListener(this, &FPMeleeAnimator::OnMiss);
        m_Melee->m_Hit.AddListener(this, &FPMeleeAnimator::OnHit);
    }
    void OnEnable() override
    {
        FPAnimator::OnEnable();
        m_Animator->SetFloat("Miss Speed", m_MissSpeed);
        m_Animator->SetFloat("Hit Speed", m_HitSpeed);
    }
    void Describe(Fields& fields) override
    {
        FPAnimator::Describe(fields);
        fields("m_MissSpeed", m_MissSpeed);
        fields("m_HitSpeed", m_HitSpeed);
        fields("m_MeleeWooshShake", m_MeleeWooshShake);
        fields("m_MeleeHitShake", m_MeleeHitShake);
    }

private:
    // The flag was worked out when the swing began, and it picks the clip for the whole swing.
    void OnAttack(bool isInReach) { m_Animator->SetTrigger(isInReach ? "Hit" : "Miss"); }
    void OnMiss()
    {
        // Asks again, because the target may have come into reach since the swing began. m_Melee
        // needs no check, as this is called through its own event.
        if (!m_Melee->HasTargetInReach())
            m_MeleeWooshShake.Shake();
    }
    void OnHit() { m_MeleeHitShake.Shake(); }

    float m_MissSpeed = 2;
    float m_HitSpeed = 1.5f;
    WeaponShake m_MeleeWooshShake, m_MeleeHitShake;
    Ref<FPMelee> m_Melee;
};
REGISTER_TYPE(FPMeleeAnimator)

class FPMeleeAnimatorShovel : public FPMeleeAnimator
{
public:
    void Awake() override
    {
        // The shovel keeps the reactions of a melee weapon; digging is added to them.
        FPMeleeAnimator::Awake();
        if (const auto shovel = Find<FPToolShovel>(
                "The animator is of type FPMeleeAnimatorShovel, but no FPToolShovel script found on this game object!"))
            shovel->m_Dig.AddListener(this, &FPMeleeAnimatorShovel::OnDig);
    }

private:
    void OnDig() { m_Animator->SetTrigger("Dig"); }
};
REGISTER_TYPE(FPMeleeAnimatorShovel)

class FPCrossBowAnimator : public FPAnimator
{
public:
    void Awake() override
    {
        FPAnimator::Awake();
        m_CrossBow = Find<FPCrossBow>("The animator is of type Bow, but no Bow script found on this game object!");
        if (m_CrossBow)
            m_CrossBow->m_Attack.AddListener(this, &FPCrossBowAnimator::OnAttack);
    }
    void OnEnable() override
    {
        FPAnimator::OnEnable();
        m_Animator->SetFloat("Release Speed", m_ReleaseSpeed);
        // The release speed above is set in any case, but without a crossbow the aim has no pose
        // to drive.
        if (!m_CrossBow)
            return;
        Listen(Player()->Aim.OnStart, &FPCrossBowAnimator::OnAim);
        Listen(Player()->Aim.OnStop, &FPCrossBowAnimator::OnAimEnd);
    }
    void Describe(Fields& fields) override
    {
        FPAnimator::Describe(fields);
        fields("m_ReleaseSpeed", m_ReleaseSpeed);
        fields("m_ReleaseShake", m_ReleaseShake);
    }

private:
    // Aiming lasts, so it is a bool that holds until OnAimEnd. Release is a trigger, which one
    // transition uses up.
    void OnAim() { m_Animator->SetBool("Aim", true); }
    void OnAimEnd() { m_Animator->SetBool("Aim", false); }
    void OnAttack()
    {
        // The shot ends the aiming pose even if the player goes on aiming. It returns when Aim
        // starts anew, since only OnAim sets it.
        OnAimEnd();
        m_Animator->SetTrigger("Release");
        m_ReleaseShake.Shake();
    }

    float m_ReleaseSpeed = 1;
    WeaponShake m_ReleaseShake;
    Ref<FPCrossBow> m_CrossBow;
};
REGISTER_TYPE(FPCrossBowAnimator)
} // namespace Sundrift
