using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Tools.Duels;

/// <summary>Shoots like a person: knows the way of the arrow, looks for one past what hangs there, and errs by some degrees. His special arrows go first.</summary>
internal sealed class Marksman : ArcherController
{
    private const float AimTime = 0.8f;
    private const float TargetHeight = 1.2f;

    /// <summary>What pushes his aim aside, as cold does, he makes up for so many seconds late.</summary>
    private const float ReactionTime = 0.25f;

    /// <summary>Between these aims he looks for a flat way.</summary>
    private const float LowestAim = 0.45f, HighestAim = 0.72f, AimStep = 0.002f;

    /// <summary>Where something hangs in that way he lobs, with as much pull as it takes; there a slip of his aim matters least. His pull errs by half as much.</summary>
    private const float LobAim = 0.8f, LeastPull = 0.4f, PullStep = 0.005f, PullError = 0.5f;

    private float error;
    private Routine? turn;

    /// <summary>He can act: nothing that befell him is still at work.</summary>
    private bool CanAct => Archer.PostEffectActions == 0 && Body.IsReady;

    /// <param name="setup">How far his aim errs, in degrees, as a float.</param>
    public override void Setup(object setup)
    {
        error = (float)setup;
        ListenToTurns(shown: shooter => OnWisplingShownHandler(shooter), switched: OnSwitched, postEffectEnded: OnPostEffectEnded, timedOut: OnTimedOut);
        var turns = TurnController.I;
        Listen(() => turns.TurnStarted += OnTurnStarted, () => turns.TurnStarted -= OnTurnStarted);
    }

    private void OnSwitched(Location shooter)
    {
        if (IsOwn(shooter)) Archer.OnTurnBegin();
    }

    private void OnPostEffectEnded(Location shooter)
    {
        if (IsOwn(shooter)) Body.PrepareArrow();
    }

    private void OnTurnStarted(Location shooter)
    {
        if (IsOwn(shooter)) turn = StartRoutine(PlayTurn());
    }

    private void OnTimedOut(Location shooter)
    {
        if (!IsOwn(shooter)) return;
        turn?.Stop();
        Archer.SkipTurn();
    }

    /// <summary>Whatever knocks the bow out of his hand, he begins anew.</summary>
    private IEnumerator PlayTurn()
    {
        while (true)
        {
            while (!CanAct) yield return null;
            var arrow = ChooseArrow();
            if (arrow != Archer.CurrentArrowhead)
            {
                Archer.Notifier.ChangeArrow(arrow);
                continue;
            }
            var (aim, pull) = FindShot(Archer, Body.ArrowFactory.CurrentArrow!.GetAero(), error);
            aim += Spread() * error / 180;
            if (pull < 1) pull = Math.Clamp(pull * (1 + Spread() * error.ToRadians() * PullError), LeastPull, 1);
            float seenOffset = 0;
            Archer.Notifier.BeginAim();
            for (float time = 0; time < AimTime && !Archer.IsAimInterrupted; time += Time.Delta)
            {
                seenOffset += (Archer.AimAngleOffset - seenOffset) * MathF.Min(1, Time.Delta / ReactionTime);
                Archer.Notifier.PullAim(aim - seenOffset, pull * time / AimTime);
                yield return null;
            }
            if (Archer.IsAimInterrupted) continue;
            Archer.Notifier.Shoot(aim - seenOffset, pull);
            Archer.EndTurn(skipped: false);
            TurnController.I.OnShotDone();
            yield break;
        }
    }

    private ArrowheadType ChooseArrow() =>
        Archer.ArrowStacks.Values.Where(static stack => !stack.IsUnlimited() && stack.GetAmount() > 0).Select(static stack => stack.ArrowType).FirstOrDefault(ArrowheadType.Empty);

    /// <summary>Flat if he can't miss the gap, else over all that is in the way; an arrow that gains by its height always so.</summary>
    internal static (float Aim, float Pull) FindShot(Archer archer, Aero aero, float error)
    {
        var target = RoundController.I.GetCurrentTargetArcher().Body.Position + new Vector2(0, TargetHeight);
        float flat = LowestAim, lobPull = LeastPull, slip = error / 180;
        while (flat < HighestAim && Try(flat, 1).HeightOver(target) < 0) flat += AimStep;
        while (lobPull < 1 && Try(LobAim, lobPull).HeightOver(target) < 0) lobPull += PullStep;
        bool isFlatSure = archer.CurrentArrowhead != ArrowheadType.Arc && Array.TrueForAll([flat - slip, flat, flat + slip], aim => Try(aim, 1).IsFree(target));
        return !isFlatSure && lobPull < 1 && Try(LobAim, lobPull).IsFree(target) ? (LobAim, lobPull) : (flat, 1);

        Way Try(float aim, float pull) => new(archer, aero, aim, pull);
    }

    /// <summary>About -1 to 1, seldom more.</summary>
    private static float Spread() => (Rnd.Value + Rnd.Value + Rnd.Value - 1.5f) * 2;

    /// <summary>Of an arrow.</summary>
    private readonly struct Way
    {
        private const float TimeStep = 0.02f, LongestFlight = 7;

        private readonly Vector2 start;
        private readonly float speed, angle, gravity, wind;

        public Way(Archer archer, Aero aero, float aim, float pull)
        {
            bool toRight = archer.OpponentSide == Side.Right;
            var points = SettingsProvider.GetAimPoints();
            var bow = toRight ? points.Points : points.GetMirroredPoints();
            start = archer.Body.Position + (Vector2)bow[(int)MathF.Round(aim * (bow.Count - 1))];
            aero.SetWindFactorByAim(aim);
            (speed, angle) = (archer.Bow.ForceStat * pull, MathUtils.AimToAngle(aim, toRight).ToRadians());
            gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), aero.FlyFactor);
            wind = MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), aero, toRight, ArrowFlight.WindScale);
        }

        /// <summary>How far above a point it passes; far below if it doesn't come that far.</summary>
        public float HeightOver(Vector2 point)
        {
            for (float time = 0; time < LongestFlight; time += TimeStep)
            {
                var at = MathUtils.GetTrajectoryOffset(speed, time, angle, gravity, wind);
                if (MathF.Abs(at.X) >= MathF.Abs(point.X - start.X)) return start.Y + at.Y - point.Y;
            }
            return float.MinValue;
        }

        /// <summary>No obstacle is in its way before it is with the rival.</summary>
        public bool IsFree(Vector2 target)
        {
            int things = 1 << GameLayers.Obstacle | 1 << GameLayers.BirdAndRT;
            return MathUtils.TraceTrajectoryWithin(things, false, start, speed, angle, gravity, wind, MathF.Abs(target.X - start.X) - 1, SKColors.White).Collider is null;
        }
    }
}
