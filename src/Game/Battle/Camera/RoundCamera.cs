using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The cameras of the battle. Whoever wants to see something asks its <see cref="Behavior"/>.</summary>
public sealed class RoundCamera : SingleBehaviour<RoundCamera>
{
    public Camera MainCam { get; private set; } = null!;

    public CameraBehavior Behavior { get; private set; } = null!;

    public Vector2 Position => Transform.Position.XY();

    /// <summary>What the player sees.</summary>
    public Area ViewBounds => MainCam.ViewAt(0);

    /// <summary>The place of the battle: the view stays within it, and arrows that leave it are gone.</summary>
    public Area PlayRect { get; set; }

    public void SetView(Area rect) => PlayRect = rect;

    /// <summary>Builds the rig; the scene of the round does so once.</summary>
    public static RoundCamera Create()
    {
        var rig = new SceneObject(nameof(RoundCamera));
        var camera = new SceneObject("Main camera", rig.Transform).Add(new Camera());
        return rig.Add(new RoundCamera { MainCam = camera, Behavior = rig.Add<CameraBehavior>() });
    }

    protected override void Construct() { }

    protected override void CleanUp() { }
}
