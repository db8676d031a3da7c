#pragma once

#include "engine/scene/GameObject.h"

class Animator;

namespace Sundrift::GUISystem
{
NAMED_ENUM(OpenTrigger, InventoryOpened, SpecificState, Manual)

// A window that an animator opens and closes by its triggers "Show", "Hide" and "Refresh". It starts closed. The game's
// own windows are views.
class Window : public Component
{
public:
    bool IsOpen = false;
    virtual void Open(); // refreshes a window that is already open
    virtual void Close(bool instant);
    void Start() override;
    void Refresh();
    void Disable() { GetGameObject().SetActive(false); }
    Routine C_DisableWithDelay();

    void Describe(Fields& fields) override;

private:
    void UpdateAnimatorParams();
    void SetReacting(bool isReacting);

    OpenTrigger m_OpenTrigger{};
    Ref<Animator> m_Animator;
    float m_ShowSpeed = 1.3f;
    float m_HideSpeed = 1.3f;
    float m_RefreshSpeed = 1.3f;
};
} // namespace Sundrift::GUISystem
