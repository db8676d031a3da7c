#include "control/combat/IDamageable.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "engine/device/Device.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"

// Small things for test scenes.

// Disables the objects that report to the analytics services, unless a developer wants the reports.
class DebugAnaliticsDisabler : public Component
{
public:
    void Awake() override
    {
        if (!Device::Current().isDevelopmentBuild || EditorGameSettings::Instance()->enableAnalitics)
            return;
        for (const Ref<GameObject>& object : objectsToDisable)
            object->SetActive(false);
    }
    void Describe(Fields& fields) override { fields("objectsToDisable", objectsToDisable); }

private:
    std::vector<Ref<GameObject>> objectsToDisable;
};
REGISTER_TYPE(DebugAnaliticsDisabler)

class DebugDamageDisplay : public Component
{
public:
    void Start() override { SetData("Hit me"); }
    void SetData(const std::string& message) const { textField->SetText(message); }
    void Describe(Fields& fields) override { fields("textField", textField); }

private:
    Ref<Label> textField;
};
REGISTER_TYPE(DebugDamageDisplay)

// A target that turns towards its attacker, and shows the damage of the last hit.
class DebugDamageReciver : public Component, public IDamageable
{
public:
    void Damage(float value, Ref<GameObject> from) override
    {
        if (from)
            rootObject->LookAt(from->GetTransform().Position());
        debugDamageDisplay->SetData(Text::ToString(value));
    }
    void Describe(Fields& fields) override
    {
        fields("debugDamageDisplay", debugDamageDisplay);
        fields("rootObject", rootObject);
    }

private:
    Ref<DebugDamageDisplay> debugDamageDisplay;
    Ref<Transform> rootObject;
};
REGISTER_TYPE(DebugDamageReciver)

// These do nothing, but scenes may refer to them.
class DeviceLogUI : public Component
{
public:
    void Describe(Fields& fields) override { fields("textUI", textUI); }

private:
    Ref<Label> textUI;
};
REGISTER_TYPE(DeviceLogUI)
class FacebookModel : public Component
{
};
REGISTER_TYPE(FacebookModel)
class PrefabModePreview : public Component
{
};
REGISTER_TYPE(PrefabModePreview)

class TestWaterfallController : public Core::Controllers::Controller
{
};
REGISTER_TYPE(TestWaterfallController)
