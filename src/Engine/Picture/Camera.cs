using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A view of the world along its object's own z axis, away from the player. Either orthographic: everything is as large as it is, however far away; or
/// perspective: what is farther away is smaller and moves less, which gives distant layers their parallax.
/// </summary>
public sealed class Camera : Component
{
    public bool IsPerspective { get; set; }

    /// <summary>Half the height of the orthographic view in units of the world.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Angle from the lower to the upper edge of the perspective view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Left and right are exchanged in what it shows.</summary>
    public bool IsMirrored { get; set; }

    /// <summary>Cameras with higher numbers draw over those with lower ones.</summary>
    public int Order { get; set; }

    /// <summary>One bit for each <see cref="SceneObject.Layer"/> that it sees.</summary>
    public int Layers { get; set; } = -1;

    /// <summary>The part of the screen that it fills; 0, 0 is the lower left corner, 1, 1 the upper right one.</summary>
    public Area Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>The part of the screen that it fills, in pixels, y up.</summary>
    public Area PixelArea
    {
        get
        {
            var screen = Stage.Screen.Size;
            return new(Viewport.Left * screen.X, Viewport.Bottom * screen.Y, Viewport.Width * screen.X, Viewport.Height * screen.Y);
        }
    }

    public bool Sees(int layer) => (Layers >> layer & 1) != 0;

    /// <summary>Where a point of the world appears, in pixels from the lower left corner, y up; z is how far it lies in front of the camera.
    /// What lies behind it keeps its side: a point to the right stays to the right.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var (at, area) = (ToViewport(world), PixelArea);
        return new(area.Left + at.X * area.Width, area.Bottom + at.Y * area.Height, at.Z);
    }

    /// <summary>Where a point of the world is seen, as parts of the view, 0 to 1.</summary>
    public Vector3 ToViewport(Vector3 world)
    {
        var seen = Vector4.Transform(new Vector4(world, 1), Seen(Aspect));
        float w = MathF.Max(MathF.Abs(seen.W), 1e-6f);
        return new(0.5f + seen.X / w / 2, 0.5f + seen.Y / w / 2, seen.Z);
    }

    /// <summary>The point of the world that appears at a place on the screen and lies in the plane of this z.</summary>
    public Vector3 ToWorld(Vector2 screen, float z = 0)
    {
        var area = PixelArea;
        return ViewportToWorld((screen - new Vector2(area.Left, area.Bottom)) / area.Size, z);
    }

    public Vector3 ViewportToWorld(Vector2 at, float z = 0)
    {
        float half = IsPerspective ? MathF.Tan(FieldOfView / 2 * Angles.ToRadians) : HalfHeight;
        var aside = Transform.Right * ((at.X * 2 - 1) * half * Aspect * Side) + Transform.Up * ((at.Y * 2 - 1) * half);
        var from = IsPerspective ? Transform.Position : Transform.Position + aside;
        var way = IsPerspective ? Transform.Forward + aside : Transform.Forward;
        return way.Z == 0 ? from : from + way * ((z - from.Z) / way.Z);
    }

    /// <summary>What an upright camera shows of the plane of this z.</summary>
    public Area ViewAt(float z = 0)
    {
        var (a, b) = (ViewportToWorld(Vector2.Zero, z), ViewportToWorld(Vector2.One, z));
        return Area.Between(new(a.X, a.Y), new(b.X, b.Y));
    }

    /// <summary>What it sees now as a picture of this size, see-through where there is nothing. A camera that is switched off can do that too.</summary>
    public SKImage Capture(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        Stage.Renderer.DrawWorld(surface.Canvas, this, new SKRect(0, 0, width, height));
        return surface.Snapshot();
    }

    private int Side => IsMirrored ? -1 : 1;

    private float Aspect => PixelArea is { Height: > 0 } area ? area.Width / area.Height : 1;

    /// <summary>From the world to the view: x and y from -1 to 1 after division by w, z the distance in front of the camera.</summary>
    private Matrix4x4 Seen(float aspect)
    {
        var view = Matrix4x4.CreateTranslation(-Transform.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Transform.Rotation));
        float y = 1 / (IsPerspective ? MathF.Tan(FieldOfView / 2 * Angles.ToRadians) : HalfHeight);
        var lens = Matrix4x4.CreateScale(Side * y / aspect, y, 1);
        if (IsPerspective) (lens.M34, lens.M44) = (1, 0);
        return view * lens;
    }

    /// <summary>From the world to a place on a canvas, y down.</summary>
    internal Matrix4x4 OnCanvas(SKRect place) => Seen(place.Width / place.Height)
        * Matrix4x4.CreateScale(place.Width / 2, -place.Height / 2, 1) * Matrix4x4.CreateTranslation(place.MidX, place.MidY, 0);
}
