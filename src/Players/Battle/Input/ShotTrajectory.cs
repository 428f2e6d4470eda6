using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>What the way of an arrow depends on, but for the wind.</summary>
/// <param name="Aim">0 down, 0.5 ahead, 1 up.</param>
/// <param name="Speed">With which it leaves the bow.</param>
/// <param name="Gravity">What pulls at this kind of arrow.</param>
/// <param name="Origin">Where its flight begins.</param>
public readonly record struct ShotTrajectory(float Aim, float Speed, float Gravity, Vector2 Origin)
{
    /// <summary>What the archer would shoot if he let go now.</summary>
    public static ShotTrajectory Of(Archer archer, float aim, float pull) => Of(archer, aim, pull, archer.Body.ArrowPosition.XY());

    /// <summary>What he would shoot at full pull, though he may not aim yet.</summary>
    public static ShotTrajectory Planned(Archer archer, float aim)
    {
        var points = SettingsProvider.GetAimPoints().Points;
        float place = aim * (points.Count - 1);
        int lower = Math.Clamp((int)place, 0, points.Count - 2);
        var lies = Vector2.Lerp(points[lower], points[lower + 1], place - lower);
        return Of(archer, aim, 1, archer.Body.Position + lies * new Vector2(archer.Body.Facing, 1));
    }

    /// <summary>What this wind does to the arrow that the archer holds.</summary>
    public static float WindFor(Archer archer) =>
        MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), AeroOf(archer), archer.OpponentSide == Side.Right, ArrowFlight.WindScale);

    /// <param name="seconds">Of the arrow's own time, which runs faster than the clock.</param>
    /// <param name="towardRight">Where he shoots.</param>
    /// <param name="wind">That the arrow feels.</param>
    public Vector2 At(float seconds, bool towardRight, float wind) =>
        Origin + MathUtils.GetTrajectoryOffset(Speed, seconds / MathUtils.TrajectoryTimeScale, AngleOf(towardRight), Gravity, wind);

    /// <summary>How high it is after so much of a way to the right.</summary>
    public float HeightAfter(float way, float wind)
    {
        float ahead = Speed * MathF.Cos(AngleOf(towardRight: true)), time = way / ahead;
        for (int i = 0; i < 4; i++) time = (way - wind * time * time / 2) / ahead;
        return At(time, towardRight: true, wind).Y;
    }

    /// <summary>Whether the archer is the first thing that it would meet, as all stands now.</summary>
    public bool Hits(Archer target, float wind)
    {
        bool towardRight = target.Side == Side.Right;
        float angle = AngleOf(towardRight), ahead = ArrowTemplates.TipAt / Speed;                   // the tip is past the archer's own arms
        var (tip, going) = (At(ahead, towardRight, wind), new Vector2(Speed * MathF.Cos(angle) + wind * ahead, Speed * MathF.Sin(angle) - Gravity * ahead));
        var met = MathUtils.TraceTrajectoryWithin(
            GameLayers.HitBoxGeometryObstacleBirdShieldMask, false, tip, going.Length(), MathF.Atan2(going.Y, going.X), Gravity, wind,
            maxDistance: MathF.Abs(target.Body.Position.X - tip.X) + 1, SKColors.White);
        return met.Collider is { } box && box.Transform.IsBelow(target.Body.Transform);
    }

    private float AngleOf(bool towardRight) => MathUtils.AimToAngle(Aim, towardRight).ToRadians();

    private static ShotTrajectory Of(Archer archer, float aim, float pull, Vector2 origin) =>
        new(aim, archer.Bow.ForceStat * pull, MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), AeroOf(archer).FlyFactor), origin);

    private static Aero AeroOf(Archer archer) => archer.Body.ArrowFactory.CurrentArrow?.GetAero() ?? default;
}
