/*
 * Swaps the materials of renderers for an effect and puts normal ones back. DissolveEffect does so
 * on enabling and disabling, and writes its cutout to the materials each frame between.
 * BlinkEffect runs on a timer that Blink refills, and restores what it saved in Awake.
 */
#include "ui/effects/MaterialEffects.h"

#include "engine/time/Time.h"

namespace Game
{
REGISTER_TYPE(DissolveEffect)
REGISTER_TYPE(BlinkEffect)

void DissolveEffect::On()
{
    Wear(_effectMaterial);
}

void DissolveEffect::Off()
{
    Wear(_normalMaterial);
}

void DissolveEffect::Wear(const Ref<Material>& material)
{
    // Collected anew at each change, so that children added since the last one are included. Each
    // renderer's whole list is replaced by this one material.
    _renderers = GetGameObject().GetComponentsInChildren<MeshRenderer>();
    for (const Ref<MeshRenderer>& renderer : _renderers)
        renderer->SetSharedMaterials({material});
}

void DissolveEffect::Update()
{
    // A renderer may have been destroyed since Wear collected it.
    for (const Ref<MeshRenderer>& renderer : _renderers)
        if (renderer)
            for (const Ref<Material>& material : renderer->OwnMaterials())
                if (material)
                    material->values.SetFloat("_cutoff", _cutout);
}

void DissolveEffect::Describe(Fields& fields)
{
    fields("_normalMaterial", _normalMaterial);
    fields("_effectMaterial", _effectMaterial);
    fields("_cutout", _cutout);
}

void DissolveEffect::Methods(MethodList& list)
{
    Component::Methods(list);
    list("On", &DissolveEffect::On);
    list("Off", &DissolveEffect::Off);
}

void BlinkEffect::Awake()
{
    // A missing renderer gets an empty entry, which keeps both lists in step by index.
    for (const Ref<Renderer>& renderer : _targetRenderers)
        _defaulMaterials.push_back(renderer ? renderer->SharedMaterials() : Renderer::Materials());
}

void BlinkEffect::Update()
{
    _timer -= Time::DeltaTime();
    const bool applies = _timer > 0;
    // Materials are swapped only when the flash starts or ends. A Blink during a flash just
    // prolongs it: 0.05 s left becomes 0.2 s again.
    if (std::exchange(_isApplied, applies) == applies)
        return;
    for (std::size_t i = 0; i < _targetRenderers.size(); ++i)
        if (_targetRenderers[i])
            _targetRenderers[i]->SetSharedMaterials(
                applies ? Renderer::Materials{_effectMaterial} : _defaulMaterials[i]);
}

void BlinkEffect::Describe(Fields& fields)
{
    fields("effectMaterial", _effectMaterial);
    fields("duration", _duration);
    fields("targetRenderers", _targetRenderers);
}

void BlinkEffect::Methods(MethodList& list)
{
    Component::Methods(list);
    list("Blink", &BlinkEffect::Blink);
}
} // namespace Game
