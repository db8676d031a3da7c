#include "control/combat/IDamageable.h"
#include "core/controllers/IController.h"
#include "core/EditorGameSettings.h"
#include "engine/device/Device.h"
#include "engine/scene/GameObject.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"

// Small things for test scenes.

// Takes away what reports to the analytics services, where developers don't want it.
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

// A target that turns to who hits it, and tells how hard the last hit was.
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

// These do nothing; scenes may name them.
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
