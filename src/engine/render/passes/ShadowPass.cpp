/*
 * Fits a flat, square view from the sun around a point off the eye and renders the depth of what
 * casts shadows into one map. Prepare has to come first: it decides view.hasShadows and fills
 * view.shadowProjection, which VisibleInstances::Sort reads to fill the shading lists that Draw
 * submits. Without shadows, Prepare leaves the old projection in place and Draw leaves the map
 * untouched.
 */
#include "engine/render/passes/ShadowPass.h"

#include "engine/render/passes/WorldView.h"
#include "engine/render/WorldShaders.h"

#include <epoxy/gl.h>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>

namespace Render
{

ShadowPass::ShadowPass() : _program(instanceVertexShader, "void main() {}")
{
    glGenTextures(1, &_map);
    glBindTexture(GL_TEXTURE_2D, _map);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, size, size, 0, GL_DEPTH_COMPONENT, GL_FLOAT, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // A lookup now gives the result of a depth comparison instead of a depth, and the linear
    // filter blends neighbouring results into softer edges.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &_buffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _buffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, _map, 0);
    glDrawBuffer(GL_NONE);
}

ShadowPass::~ShadowPass()
{
    glDeleteTextures(1, &_map);
    glDeleteFramebuffers(1, &_buffer);
}

void ShadowPass::Prepare(WorldView& view, const World& world)
{
    const float length = glm::length(world.sun.direction);
    // A direction of almost no length can't be normalized, so the sun then stands straight
    // overhead.
    view.toSun = length > 1e-5f ? -world.sun.direction / length : Vector3(0, 1, 0);
    view.sunColor = Rgb(world.sun.color) * Rgb(world.sun.color) * world.sun.intensity;
    const float reach = world.sun.shadowDistance;
    view.hasShadows = reach > 0 && world.sun.intensity > 0 && view.toSun.y > 0.02f;
    if (!view.hasShadows)
        return;
    const Matrix4 toWorld = glm::inverse(world.camera.view);
    const Vector3 center = view.eye + Vector3(toWorld[2]) * reach * 0.7f;
    // lookAt needs an up direction that isn't parallel to the view, so a sun near the zenith takes
    // the z axis instead.
    const Vector3 up = std::abs(view.toSun.y) > 0.99f ? Vector3(0, 0, 1) : Vector3(0, 1, 0);
    const Matrix4 turn = glm::lookAt(Vector3(0), -view.toSun, up);
    // Moves in whole texels, or the edges of shadows would crawl.
    const float texel = 2 * reach / size;
    // Rounding happens in the sun's own axes, as the texels lie along them. With a reach of 51.2 a
    // texel is 0.1 wide, and a middle.x of 3.14 becomes 3.1.
    Vector3 middle = Vector3(turn * Vector4(center, 1));
    middle.x = std::round(middle.x / texel) * texel;
    middle.y = std::round(middle.y / texel) * texel;
    const float depth = reach * 2;
    view.shadowProjection = glm::ortho(
                                middle.x - reach, middle.x + reach, middle.y - reach, middle.y + reach,
                                middle.z - depth, middle.z + depth) *
                            turn;
}

void ShadowPass::Draw(WorldView& view)
{
    if (!view.hasShadows)
        return;
    glBindFramebuffer(GL_FRAMEBUFFER, _buffer);
    glViewport(0, 0, size, size);
    glClear(GL_DEPTH_BUFFER_BIT);
    glEnable(GL_POLYGON_OFFSET_FILL);
    // Pushes depths away from the sun, or lit surfaces would shadow themselves in patches.
    glPolygonOffset(1.5f, 2);
    _program.Use();
    _program.Set("viewProjection", view.shadowProjection);
    for (size_t i = 0; i < view.meshes.size(); ++i)
        view.Submit(_program, i, view.meshes[i].shading.data(), view.meshes[i].shading.size());
    glDisable(GL_POLYGON_OFFSET_FILL);
    // The far sides of figures need no offset, so that shadows begin at their feet.
    glCullFace(GL_FRONT);
    for (size_t i = 0; i < view.meshes.size(); ++i)
        if (view.meshes[i].isSkin)
            view.Submit(_program, i, view.meshes[i].shading.data(), view.meshes[i].shading.size());
    glCullFace(GL_BACK);
}

} // namespace Render
