#pragma once

#include "control/combat/first_person/FPMelee.h"
#include "world/mineables/ExtractionSetting.h"
#include "world/mineables/RestorableObject.h"

namespace Sundrift
{
// A melee weapon that also gathers from the resource that the player looks at.
class FPTool : public FPMelee
{
public:
    void Describe(Fields& fields) override;

protected:
    void On_Hit() override;

private:
    std::vector<ExtractionSetting> _extractionSettings;
};

// Repairs damaged things, which costs items. It hurts nobody.
class FPToolRestore : public FPMelee
{
public:
    struct ItemCost
    {
        std::string _name;
        int _count = 0;
        void Describe(Fields& fields);
    };
    struct Cost
    {
        RestorableID _id = RestorableID::None;
        std::vector<ItemCost> _oneHealCost;
        void Describe(Fields& fields);
    };
    void Describe(Fields& fields) override;

protected:
    void On_Hit() override;
    void OnHitSound(const GameObject& object, const Vector3& point) override;

private:
    bool TryPay(RestorableID id) const;

    float _healValue = 0;
    float _healPercent = 0; // of its whole health, for each blow
    std::vector<Cost> _costs;
    AudioID AudioIDOnHit = {}; // of the repair that is going on
    bool isDecreaseDurability = true;
};

// A tool that digs.
class FPToolShovel : public FPTool
{
public:
    Message<> m_Dig;
    bool TryAttackOnce(const Ref<Camera>& camera) override;
};
} // namespace Sundrift
