using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>
/// Renders images of the battle, independently of the player's view. Requires a disabled <see cref="Camera"/> on the same object.
/// </summary>
public sealed class ViewportCamera : SingleBehaviour<ViewportCamera>
{
    /// <summary>Offset from an archer's feet to the centre of the view, in world units.</summary>
    private static readonly Vector2 viewOffset = new(0, 1);

    private Camera camera = null!;

    /// <summary>Centres the view on the archer being targeted in the current turn.</summary>
    public void CenterOnTarget()
    {
        var target = RoundController.I.GetCurrentTargetArcher().Body;
        Transform.Position = (target.Position + viewOffset).To_XYz(Transform.Position.Z);
    }

    /// <summary>Sets half the view height, in world units.</summary>
    public void SetSize(float size) => camera.HalfHeight = size;

    /// <summary>Renders the current view to an image.</summary>
    /// <param name="width">Image width in pixels.</param>
    /// <param name="height">Image height in pixels.</param>
    public SKImage TakePicture(int width, int height) => camera.Capture(width, height);

    protected override void Construct() => camera = Get<Camera>()!;

    protected override void CleanUp() { }
}
