using System.Numerics;
using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What most ways to move the camera have in common.</summary>
internal abstract class CameraMode : ICameraMode
{
    public virtual bool UsesFixedUpdate => false;

    protected static RoundCamera Rig => RoundCamera.I;

    protected static TouchInput Touch => GameInputManager.Touch;

    protected static CameraBehavior Behavior => RoundCamera.I.Behavior;

    public virtual void Step(float dt) { }

    public virtual void Dispose() { }

    public virtual void OnArrowEnded(byte kind) { }

    /// <summary>Above the ground that an archer stands on.</summary>
    protected static Vector2 AboveFeet => new(0, RoundCamera.ArcherMarginY);

    /// <summary>It is his turn.</summary>
    protected static bool IsCurrent(Archer archer) => RoundController.I.GetCurrentArcher() == archer;

    /// <summary>The player at this machine can look round before he aims with this archer.</summary>
    protected static bool IsLedByPlayer(Archer archer) => archer.IsPlayer && !archer.IsAiming && IsCurrent(archer);

    /// <summary>1 to the right, -1 to the left.</summary>
    protected static int Toward(Side side) => side == Side.Right ? 1 : -1;

    /// <summary>The view has come so near to the end of the place of play on this side that the target is in it.</summary>
    protected static bool HasReachedEnd(Side side)
    {
        const float near = 1;
        var (view, place) = (Rig.ViewBounds, Rig.PlayRect);
        return side == Side.Right ? view.Right >= place.Right - near : view.Left <= place.Left + near;
    }

    /// <summary>The middle of a view of this size, moved as little as it must be to show a place too.</summary>
    protected static Vector2 KeepIn(Vector2 place, Vector2 middle, float size)
    {
        const float margin = 1.6f;                          // what one sees follows softly
        var reach = Vector2.Max(ScreenExt.GetViewRadius(size) - new Vector2(margin), new(0.5f));
        return Vector2.Clamp(middle, place - reach, place + reach);
    }

    /// <summary>The one of two places that lies further to this side.</summary>
    protected static float Further(Side side, float a, float b) => side == Side.Right ? MathF.Max(a, b) : MathF.Min(a, b);
}
