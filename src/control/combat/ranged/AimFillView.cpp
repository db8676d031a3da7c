/*
 * Shows a weapon's readiness as a partly filled image that changes colour when full.
 */
#include "control/combat/ranged/AimFillView.h"

#include "engine/ui/Image.h"

REGISTER_TYPE(AimFillView)

void AimFillView::SetFill(float fill)
{
    fillImage->SetFillAmount(fill);
    // The fill may exceed 1, since AimMovementController passes an uncapped ratio.
    fillImage->SetColor(fill >= 1 ? filledColor : fillingColor);
}

void AimFillView::Describe(Fields& fields)
{
    fields("fillImage", fillImage);
    fields("fillingColor", fillingColor);
    fields("filledColor", filledColor);
}
