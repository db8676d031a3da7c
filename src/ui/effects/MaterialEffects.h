#pragma once

#include "engine/render/Renderer.h"

// Effects that change the materials of objects.
namespace Game
{
// Makes everything that its object shows vanish bit by bit.
class DissolveEffect : public Component
{
public:
    void On();
    void Off();

    void OnEnable() override { On(); }
    void Update() override;
    void OnDisable() override { Off(); }
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void Wear(const Ref<Material>& material);

    Ref<Material> _normalMaterial, _effectMaterial;
    float _cutout = 0; // 0..1; changed by an animation
    std::vector<Ref<MeshRenderer>> _renderers;
};

// Makes renderers flash for a moment, as after a hit.
class BlinkEffect : public Component
{
public:
    void Blink() { _timer = _duration; }

    void Awake() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Material> _effectMaterial;
    float _duration = 0.2f;
    std::vector<Ref<Renderer>> _targetRenderers;
    std::vector<Renderer::Materials> _defaulMaterials; // of each renderer
    float _timer = 0;
    bool _isApplied = false;
};
} // namespace Game
