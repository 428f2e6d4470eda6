using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>A second view of the battle, apart from what the player sees. Its camera is on the same object, switched off.</summary>
public sealed class ViewportCamera : SingleBehaviour<ViewportCamera>
{
    private static readonly Vector2 aboveFeet = new(0, 1);

    private Camera camera = null!;

    /// <summary>Looks at the archer who is shot at.</summary>
    public void CenterOnTarget() =>
        Transform.Position = (RoundController.I.GetCurrentTargetArcher().Body.Position + aboveFeet).To_XYz(Transform.Position.Z);

    /// <param name="size">Half the height of what it sees.</param>
    public void SetSize(float size) => camera.HalfHeight = size;

    /// <summary>What it sees now.</summary>
    public SKImage TakePicture(int width, int height) => camera.Capture(width, height);

    protected override void Construct() => camera = Get<Camera>()!;

    protected override void CleanUp() { }
}
