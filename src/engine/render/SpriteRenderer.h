#pragma once

#include "engine/render/Picture.h"
#include "engine/render/Renderer.h"

// The base of flat pictures that stand in the world, a metre high at scale 1 and seen from the side their object faces.
class FlatRenderer : public Renderer
{
public:
    bool facesCamera = false; // always turned to the camera, whatever the object's rotation
    bool isPaint = false;     // lit like what it is painted on; others shine by night too

    Bounds LocalBounds() const override { return {{}, {0.5f, 0.5f, facesCamera ? 0.5f : 0}}; }
    void Show(Drawing& drawing, Render::World& world) override;
    void Describe(Fields& fields) override;

protected:
    virtual Render::MeshData Make() const = 0;
    virtual std::shared_ptr<Mesh> MakeMesh() const; // may return one that is already in use
    void Change() { _mesh = nullptr; }

private:
    std::shared_ptr<Mesh> _mesh; // made on first use
};

// An icon of data/icons.
class SpriteRenderer : public FlatRenderer
{
public:
    const std::string& Sprite() const { return _sprite; }
    void SetSprite(std::string_view sprite);
    void Describe(Fields& fields) override;

private:
    Render::MeshData Make() const override;
    std::shared_ptr<Mesh> MakeMesh() const override;

    std::string _sprite;
};

// A line of text, centred.
class TextRenderer : public FlatRenderer
{
public:
    const std::string& GetText() const { return _text; }
    void SetText(std::string_view text);
    void Describe(Fields& fields) override;

private:
    Render::MeshData Make() const override;

    std::string _text;
};
