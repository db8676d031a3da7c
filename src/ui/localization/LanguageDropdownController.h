#pragma once

#include "engine/math/Vectors.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerEvents.h"

// Lights up an entry of the language list under the pointer, unless it is the chosen one. Stands beside its Toggle.
class LanguageDropdownController : public Component, public IPointerEnterHandler, public IPointerExitHandler
{
public:
    Color DisableColor;
    Color ActiveColor;

    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerExit(PointerData& pointer) override;
    void Describe(Fields& fields) override;
};
