/*
 * Loads two objects through CoreScene and checks what their TestWeaponController and
 * TestWeaponPresenter do with a Hand on the same object. The controller is expected to pass on a
 * weapon id, and the presenter a model and a side. Hand stores all of it, so the test reads the
 * outcome from its fields after one frame.
 */
#include "control/combat/WeaponInteractor.h"
#include "core/CoreScene.h"
#include "core/ids/ItemIDs.h"

namespace
{
// A hand that records which weapon it was given.
class Hand : public Component, public IWeaponInteractor, public IWeaponPresenter
{
public:
    // The fixed answers below never depend on the stored id.
    void Equip(PlayerWeaponID id) override { weapon = id; }
    bool WeaponEquiped() const override { return true; }
    bool RangedWeaponEquiped() const override { return false; }
    bool MeleeWeaponEquiped() const override { return true; }
    float Damage() const override { return 0; }
    float Cooldown() const override { return 0; }
    float HitZoneRadius() const override { return 0; }
    float HitZoneLength() const override { return 0; }
    WeaponHold Hold() const override { return WeaponHold::Bow; }
    void Present(const PresentWeaponRequest& request) override
    {
        model = request.model;
        isRight = request.RightHand;
    }
    const Ref<GameObject>& Presented() const override { return model; }

    PlayerWeaponID weapon = PlayerWeaponID::None;
    Ref<GameObject> model;
    bool isRight = true;
};
REGISTER_TYPE(Hand)
} // namespace

TEST_F(CoreScene, TestScenesPutWeaponsAndModelsIntoHands)
{
    // Idle has the default weapon but neither start flag, so its hand must stay empty.
    const auto dolls = AddObjects(R"([
        {"name": "Idle", "Hand": {}, "TestWeaponController": {"defaultWeapon": "weapon_bow_hunting"}, "TestWeaponPresenter": {}},
        {"name": "Armed", "Hand": {}, "TestWeaponController": {"equipOnStart": true, "defaultWeapon": "weapon_bow_hunting"},
         "TestWeaponPresenter": {"testOnStart": true, "holdInRightHand": false, "weapon": "Idle"}}
    ])");
    application.RunFrame();
    const auto idle = dolls[0]->GetComponent<Hand>(), armed = dolls[1]->GetComponent<Hand>();
    EXPECT_TRUE(idle->weapon == PlayerWeaponID::None && !idle->model);
    EXPECT_EQ(armed->weapon, PlayerWeaponID::weapon_bow_hunting);
    // The presenter's "weapon" names the object Idle, so the first doll itself arrives as the
    // model.
    EXPECT_EQ(armed->model, dolls[0]);
    EXPECT_FALSE(armed->isRight);
}
