#pragma once

#include "engine/math/Vectors.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// The contents of one frame, as plain data. Code that fills a picture knows nothing of windows, and code that draws it
// knows nothing of game objects. One picture is refilled each frame, so that an ordinary frame allocates nothing.
namespace Render
{

// Every shape fills a cube of side 1 around the origin; the matrix of an instance gives it its size. A capsule keeps
// round ends whatever its height. Other meshes get their ids from Meshes::Add.
enum class MeshId : uint32_t
{
    Box,
    Sphere,
    Capsule,  // upright
    Cylinder, // upright
    Cone,     // tip up
    Plane,    // flat on the ground, seen from both sides
    Quad,     // upright in x and y, seen from both sides
    FirstOwn,
    None = ~0u,
};

// Triangles, clockwise when seen from outside. Without normals every triangle is flat-shaded, the low-poly look.
struct MeshData
{
    std::vector<Vector3> positions;
    std::vector<Vector3> normals;
    std::vector<Color> colors; // each multiplies the instance's colour; may be empty
    std::vector<uint32_t> indices;
    bool isSkin = false; // of a figure: water leaves no foam on it
};

// The meshes that instances can use besides the built-in shapes.
class Meshes
{
public:
    struct Entry
    {
        MeshData data;
        MeshId far = MeshId::None; // a coarser one, shown instead from far away and in mirrors
        uint32_t revision = 0;     // grows with each change, so that a window notices and loads it again
        bool used = false;
    };

    MeshId Add(MeshData data, MeshId far = MeshId::None);
    void Replace(MeshId id, MeshData data);
    void Remove(MeshId id);
    const std::vector<Entry>& Entries() const { return _entries; } // the first one has the id MeshId::FirstOwn

private:
    std::vector<Entry> _entries;
};

enum class Background : uint8_t
{
    Sky,
    Color
};

struct Camera
{
    Matrix4 view = Matrix4(1); // world to camera: x right, y up, z forward
    Matrix4 projection = Matrix4(1);
    Vector4 viewport = {0, 0, 1, 1}; // x, y, width, height as shares of the picture, from its lower left corner
    Background background = Background::Sky;
    Color backgroundColor = {0, 0, 0, 1};
    bool seesDepth = false; // surfaces may ask how far away objects are, so that water can show its depth
    bool hasSubject = false;
    Vector3 subject; // the middle of the figure that must be seen
};

struct Sun
{
    Vector3 direction = {-0.5f, -0.8f, 0.4f}; // the direction in which its light travels
    Color color = {1.0f, 0.93f, 0.78f, 1};
    float intensity = 1;
    float shadowDistance = 36; // metres around the view's centre; 0 = no shadows
};

struct Sky
{
    enum class SunDisk : uint8_t
    {
        None,
        Plain,
        Glowing
    };

    Color top = {0.25f, 0.50f, 0.85f, 1};
    Color horizon = {0.74f, 0.86f, 0.95f, 1};
    SunDisk sunDisk = SunDisk::Plain;
    float clouds = 0; // 0..1
    Color cloudColor;
    float stars = 0; // 0..1
    float moon = 0;  // 0..1; it stands where the light comes from
};

struct Fog
{
    Color color = {0.74f, 0.86f, 0.95f, 1};
    float start = 60, end = 260; // metres; end <= start = no fog
};

// The mirror image of the world in water: it is drawn first, into a square picture that the water shows.
struct Reflection
{
    int size = 0;                    // pixels; 0: none
    Matrix4 view = Matrix4(1);       // mirrored
    Matrix4 projection = Matrix4(1); // cuts off everything below the water
    int layers = -1;                 // the layers that are mirrored
    bool hasLamps = true;
};

// Settings that all water shares.
struct Water
{
    Color color;
    Color mirroredColor;    // tints everything that it mirrors
    Vector3 toGlitter = {}; // where the light comes from that glitters on it; zero: it doesn't
    Reflection reflection;
};

struct PointLight
{
    Vector3 position;
    float range = 10;
    Color color;
    float intensity = 1;
};

enum class Surface : uint8_t
{
    Solid,
    Ground, // with a fine grain
    Metal,  // grey parts shine
    Water
};

struct Instance
{
    MeshId mesh = MeshId::Box;
    Matrix4 matrix = Matrix4(1);
    Color color;                  // alpha below 1 = transparent
    float glow = 0;               // as in Material
    Color outline = {0, 0, 0, 0}; // alpha 0 = none
    bool isOutlineOnTop = false;  // also shows where something other than the ground hides it
    bool showsBodyOnTop = false;  // tinted, within such an outline
    Surface surface = Surface::Solid;
    bool isGround = false; // outlines end where they reach into it
    bool castsShadow = true;
    uint8_t layer = 0;
    float widestHole = 4;   // the largest radius of its holes, if it fades
    bool isMassive = false; // solid through and through: a hole in it opens its far side too
    bool isClosed = false;  // its inside mustn't show: its holes are no wider than the subject
    bool isPaint = false;   // on a wall or board, with which it fades, however close to the camera's subject
    float vanished = 0;     // 0..1 of the whole object; its shadow stays, and a faint shape if it is closed
    bool isSolid = true;    // leaves a faint shape where it gives way, as it stops the player
    bool fades = false; // has holes where it hides the camera's subject or is close to the eye; small objects always do
};

struct Line
{
    Vector3 from, to;
    Color color;
    float width = 2; // pixels
};

// A soft round spot that always faces the camera.
struct Particle
{
    Vector3 position;
    float size = 0.1f;
    Color color;
    bool glowing = false; // adds its light instead of covering the background
};

struct World
{
    bool visible = true; // false: only the UI is drawn, over the background colour of the camera
    Camera camera;
    Sun sun;
    Color ambientSky = {0.52f, 0.60f, 0.70f, 1}, ambientGround = {0.30f, 0.27f, 0.22f, 1};
    Sky sky;
    Fog fog;
    Water water;
    float detailDistance = 40;      // metres; coarser meshes are shown farther away
    int resolution = 0;             // pixels of the short side, if fewer than the window has; 0: the same
    float time = 0;                 // seconds; moves water and clouds
    std::vector<PointLight> lights; // Lamps.h tells which are drawn
    std::vector<Instance> instances;
    std::vector<Line> lines;
    std::vector<Particle> particles;
    float grayscale = 0;              // 0..1
    Color screenColor = {0, 0, 0, 0}; // laid over the world, under the UI
};

// A rectangle in pixels; y runs down from the top of the picture.
struct Rectangle
{
    float x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const Rectangle&, const Rectangle&) = default;
};

// A rotation, scale and shift in the plane of the UI.
struct Placement
{
    Vector2 x = {1, 0}, y = {0, 1}, offset = {0, 0};

    Vector2 operator()(Vector2 point) const { return x * point.x + y * point.y + offset; }
    static Placement About(Vector2 pivot, float clockwiseDegrees, Vector2 scale = {1, 1});
};

struct UiCommand
{
    enum class Kind : uint8_t
    {
        Box,
        Image,
        Text,
        Arc
    };

    Kind kind = Kind::Box;
    bool bold = false;
    Rectangle clip; // upright, in pixels of the picture, whatever the placement
    Placement placement;
    float alpha = 1;
    Rectangle area; // only x and y for a text; the box around its circle for an arc
    Color color, bottomColor, borderColor;
    float radius = 0, border = 0;
    float size = 0;                // of text
    float from = 0, degrees = 0;   // of an arc, clockwise from the top
    float thickness = 0;           // of an arc's ring; 0 = a full pie
    uint32_t first = 0, count = 0; // the command's part of `texts`
};

// The UI as an ordered list: later commands are drawn on top. `clip`, `placement` and `alpha` apply to all commands
// that are added until they change.
class UiList
{
public:
    Rectangle clip = {-1e6f, -1e6f, 2e6f, 2e6f};
    Placement placement;
    float alpha = 1;

    struct BoxStyle
    {
        Color color;
        float radius = 0;
        float border = 0; // inside the edge
        Color borderColor = {0, 0, 0, 1};
    };
    void AddBox(const Rectangle& area, const BoxStyle& style);
    void AddGradientBox(const Rectangle& area, const BoxStyle& style, const Color& bottomColor);
    // Draws the icon or picture of this name into the area; an unknown name shows as a plain grey box.
    void AddImage(const Rectangle& area, std::string_view name, const Color& tint = {});
    // One or more lines ("\n"), from their upper left corner. Sizes and widths are those of Fonts.h.
    void AddText(Vector2 position, std::string_view utf8, float size, const Color& color, bool bold = false);
    // Runs clockwise from `from` (0 = top) by `degrees`, or the other way if they are negative. Draws a ring of this
    // thickness, or a pie if it is 0.
    void AddArc(Vector2 center, float radius, float from, float degrees, const Color& color, float thickness = 0);

    void Clear(); // also resets clip, placement and alpha
    const std::vector<UiCommand>& Commands() const { return _commands; }
    std::string_view Text(const UiCommand& command) const; // the text, or an image's name

private:
    UiCommand& Add(UiCommand::Kind kind, const Rectangle& area, const Color& color);

    std::vector<UiCommand> _commands;
    std::string _texts;
};

struct Picture
{
    World world;
    UiList ui;

    void Clear(); // empties all lists and keeps their memory, the camera and the light
};

} // namespace Render
