#pragma once

#include "control/player/PlayerEventHandler.h"
#include "core/ids/Ids.h"

class Camera;
namespace Game
{
class HitInfo;
}

namespace Sundrift
{
// An object in the player's hand in a first-person view. FPManager shows it and puts it away.
class FPObject : public PlayerBehaviour
{
public:
    Message<> Draw, Holster;

    int TargetFOV() const { return m_TargetFOV; } // degrees, while it is shown
    bool IsEnabled() const { return _isEnabled; }
    double LastDrawTime() const { return _lastDrawTime; }
    const Ref<Game::SavableItem>& CorrespondingItem() const { return _correspondingItem; }

    virtual void On_Draw(Ref<Game::SavableItem> correspondingItem);
    virtual void On_Holster();

    void Describe(Fields& fields) override;

private:
    bool _isEnabled = false;
    double _lastDrawTime = 0;
    Ref<Game::SavableItem> _correspondingItem;
    std::string m_ObjectName = "Unnamed";
    int m_TargetFOV = 45;
};

class FPWeaponBase : public FPObject
{
public:
    bool IsCanBeUsed = true;
    Message<> m_Attack; // with every attack
    Ref<Game::HitInfo> HitInfo;

    // They return false if the object isn't ready, or can't attack in this way.
    virtual bool TryAttackOnce(const Ref<Camera>& camera);
    virtual bool TryAttackContinuously(const Ref<Camera>& camera);

    void Describe(Fields& fields) override;

protected:
    void WearItem(AudioID broken) { WearItem(CorrespondingItem(), broken); }
    void WearItem(const Ref<Game::SavableItem>& item, AudioID broken);
    void TellHit(const Vector3& point, const Vector3& direction) const;
    float Kickback() const { return _kickback; }

private:
    float _kickback = 0;
};

// Passes on what happens in the animation of a weapon.
class FPAnimationEvents : public Component
{
public:
    Message<> Hit, Woosh, Shell;
    void SendHit() { Hit.Send(); }
    void SendWoosh() { Woosh.Send(); }
    void SendShell() { Shell.Send(); }
    static void Methods(MethodList& list);
};
} // namespace Sundrift
