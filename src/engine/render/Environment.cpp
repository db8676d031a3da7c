/*
 * Binds the scene's light and air to named fields of the component's own surroundings, which
 * OnEnable then copies whole into Drawing; the skybox has no field here.
 */
#include "engine/render/Environment.h"

REGISTER_TYPE(Environment)

void Environment::Describe(Fields& fields)
{
    fields("ambientSky", surroundings.ambientSky);
    fields("ambientGround", surroundings.ambientGround);
    fields("skyTop", surroundings.sky.top);
    fields("skyHorizon", surroundings.sky.horizon);
    fields("clouds", surroundings.sky.clouds);
    fields("cloudColor", surroundings.sky.cloudColor);
    fields("stars", surroundings.sky.stars);
    fields("fogColor", surroundings.fog.color);
    fields("fogStart", surroundings.fog.start);
    fields("fogEnd", surroundings.fog.end);
}
