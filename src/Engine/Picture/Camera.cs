using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Draws the world as seen along the z axis of the camera's object. In an orthographic view, distance has no effect on the apparent size of
/// objects. In a perspective view, distant objects look smaller and move less, which creates parallax.
/// </summary>
public sealed class Camera : Component
{
    public bool IsPerspective { get; set; }

    /// <summary>Half the height of the orthographic view, in world units.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Vertical field of view of a perspective camera, in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Whether the view is flipped horizontally.</summary>
    public bool IsMirrored { get; set; }

    /// <summary>Drawing order of the cameras. Cameras with higher values draw on top.</summary>
    public int Order { get; set; }

    /// <summary>Bit mask of the object layers that the camera draws. Bit 0 is <see cref="SceneObject.Layer"/> 0.</summary>
    public int Layers { get; set; } = -1;

    /// <summary>Area of the screen that the view fills, from (0, 0) at the bottom left to (1, 1) at the top right.</summary>
    public Area Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Area of the screen that the view fills, in pixels from the bottom left corner.</summary>
    public Area PixelArea
    {
        get
        {
            var screen = Stage.Screen.Size;
            return new(Viewport.Left * screen.X, Viewport.Bottom * screen.Y, Viewport.Width * screen.X, Viewport.Height * screen.Y);
        }
    }

    public bool Sees(int layer) => (Layers >> layer & 1) != 0;

    /// <summary>
    /// Converts a world position to a screen position, in pixels from the bottom left corner. The returned z is the distance in front of
    /// the camera, in world units. It is negative for points behind the camera, but x and y stay on the correct side of the screen.
    /// </summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var position = ToViewport(world);
        var area = PixelArea;
        return new(area.Left + position.X * area.Width, area.Bottom + position.Y * area.Height, position.Z);
    }

    /// <summary>
    /// Converts a world position to viewport coordinates, from (0, 0) at the bottom left to (1, 1) at the top right. The returned z is the
    /// distance in front of the camera, in world units.
    /// </summary>
    public Vector3 ToViewport(Vector3 world)
    {
        var projected = Vector4.Transform(new Vector4(world, 1), GetProjection(Aspect));
        float w = MathF.Max(MathF.Abs(projected.W), 1e-6f);
        return new(0.5f + projected.X / w / 2, 0.5f + projected.Y / w / 2, projected.Z);
    }

    /// <summary>Converts a screen position to the world position that is visible there.</summary>
    /// <param name="screen">Screen position, in pixels from the bottom left corner.</param>
    /// <param name="z">World z coordinate of the returned position.</param>
    public Vector3 ToWorld(Vector2 screen, float z = 0)
    {
        var area = PixelArea;
        return ViewportToWorld((screen - new Vector2(area.Left, area.Bottom)) / area.Size, z);
    }

    /// <summary>Converts viewport coordinates to the world position that is visible there.</summary>
    /// <param name="position">Viewport coordinates, from (0, 0) at the bottom left to (1, 1) at the top right.</param>
    /// <param name="z">World z coordinate of the returned position.</param>
    public Vector3 ViewportToWorld(Vector2 position, float z = 0)
    {
        float halfHeight = IsPerspective ? MathF.Tan(FieldOfView / 2 * Angles.ToRadians) : HalfHeight;
        var offset = Transform.Right * ((position.X * 2 - 1) * halfHeight * Aspect * MirrorSign) + Transform.Up * ((position.Y * 2 - 1) * halfHeight);
        var origin = IsPerspective ? Transform.Position : Transform.Position + offset;
        var direction = IsPerspective ? Transform.Forward + offset : Transform.Forward;
        return direction.Z == 0 ? origin : origin + direction * ((z - origin.Z) / direction.Z);
    }

    /// <summary>Returns the area of the world that is visible at the given z coordinate. The camera must not be rotated.</summary>
    public Area GetVisibleArea(float z = 0)
    {
        var (a, b) = (ViewportToWorld(Vector2.Zero, z), ViewportToWorld(Vector2.One, z));
        return Area.Between(new(a.X, a.Y), new(b.X, b.Y));
    }

    /// <summary>
    /// Draws the current view to a new image of the given size, in pixels. Empty areas are transparent. Works even if the camera is
    /// disabled.
    /// </summary>
    public SKImage Capture(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        Stage.Renderer.DrawWorld(surface.Canvas, this, new SKRect(0, 0, width, height));
        return surface.Snapshot();
    }

    private int MirrorSign => IsMirrored ? -1 : 1;

    private float Aspect => PixelArea is { Height: > 0 } area ? area.Width / area.Height : 1;

    /// <summary>
    /// Returns the combined view and projection matrix. After the perspective divide, x and y range from -1 to 1. z isn't divided and is
    /// the distance in front of the camera.
    /// </summary>
    private Matrix4x4 GetProjection(float aspect)
    {
        var view = Matrix4x4.CreateTranslation(-Transform.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
        float y = 1 / (IsPerspective ? MathF.Tan(FieldOfView / 2 * Angles.ToRadians) : HalfHeight);
        var lens = Matrix4x4.CreateScale(MirrorSign * y / aspect, y, 1);
        if (IsPerspective) (lens.M34, lens.M44) = (1, 0);
        return view * lens;
    }

    /// <summary>Returns the matrix that projects world positions onto the given canvas area, with y pointing down.</summary>
    internal Matrix4x4 GetCanvasMatrix(SKRect area) => GetProjection(area.Width / area.Height)
        * Matrix4x4.CreateScale(area.Width / 2, -area.Height / 2, 1) * Matrix4x4.CreateTranslation(area.MidX, area.MidY, 0);
}
