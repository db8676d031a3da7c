#pragma once

#include "engine/scene/GameObject.h"

class Material;
class Renderer;

// A copy of the component's object of which nothing but what is seen ever wakes: no health, no station, no record, no
// collider. Kept is also the component itself.
GameObject& MakeLook(const Ref<Component>& known, const Ref<Transform>& parent = {});

// What previews are made of until they are tinted.
Ref<Material> LookMaterial();
void Tint(const std::vector<Ref<Renderer>>& renderers, const Color& color);
