using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What most ways to move the camera have in common.</summary>
internal abstract class CameraMode : ICameraMode
{
    /// <summary>What one sees follows softly, so what has to be seen stays so far from the edges.</summary>
    protected const float Margin = 1.6f;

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
    /// <param name="place">That has to be seen.</param>
    /// <param name="middle">Of the view that is wanted.</param>
    /// <param name="size">Of that view.</param>
    /// <param name="lead">So far the view may be ahead of it besides.</param>
    protected static Vector2 KeepIn(Vector2 place, Vector2 middle, float size, Vector2 lead = default)
    {
        var reach = Vector2.Max(ScreenExt.GetViewRadius(size) - new Vector2(Margin), new(0.5f));
        return Vector2.Clamp(middle, place - reach + Vector2.Min(lead, default), place + reach + Vector2.Max(lead, default));
    }

    /// <summary>An arrow comes down so steeply on a place, or close by, that the view has to go there ahead of it.</summary>
    protected static bool FallsOn(ArrowController arrow, Vector2 place) => arrow.IsAlive() && arrow.GetPosition2D().Y > place.Y + Rig.Size && TimeToReach(arrow, place) is not null;

    /// <summary>Seconds until an arrow has nearly come to a place, or passes close by, unless something stops it before; none if that is long after now, or it never does.</summary>
    protected static float? TimeToReach(ArrowController arrow, Vector2 place)
    {
        const float ahead = 0.9f, step = 0.05f, close = 5, nearly = 0.2f;
        float time = 0, distance = float.PositiveInfinity;
        for (float next = 0; next <= ahead; next += step)
        {
            float left = Vector2.Distance(arrow.Flight.At(arrow.Flight.FlownTime + next), place);
            if (left > distance) return distance < close ? MathF.Max(0, time - nearly) : null;
            (time, distance) = (next, left);
        }
        return null;
    }

    /// <summary>The one of two places that lies further to this side.</summary>
    protected static float Further(Side side, float a, float b) => side == Side.Right ? MathF.Max(a, b) : MathF.Min(a, b);
}
