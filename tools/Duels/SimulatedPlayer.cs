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

/// <summary>
/// Controls an archer like a human player: searches for a shot past the obstacles, then adds a random aiming error. Uses special arrows
/// first.
/// </summary>
internal sealed class SimulatedPlayer : ArcherController
{
    /// <summary>How long the archer aims, in seconds.</summary>
    private const float AimTime = 0.8f;

    /// <summary>Height that the archer aims at, in world units above the opponent's position.</summary>
    private const float TargetHeight = 1.2f;

    /// <summary>Approximate time the archer needs to correct the aim when a status effect disturbs it, in seconds.</summary>
    private const float ReactionTime = 0.25f;

    /// <summary>Lowest and highest aim for flat shots. 0.5 is straight ahead and 1 is straight up.</summary>
    private const float MinFlatAim = 0.45f, MaxFlatAim = 0.72f;

    /// <summary>Step size when searching for the aim of a flat shot, as a fraction of 180 degrees.</summary>
    private const float AimStep = 0.002f;

    /// <summary>
    /// Aim for high shots over an obstacle. 0.5 is straight ahead and 1 is straight up. At this angle, small aiming errors matter least.
    /// </summary>
    private const float LobAim = 0.8f;

    /// <summary>Minimum force of high shots, as a fraction of the bow's full force.</summary>
    private const float MinPull = 0.4f;

    /// <summary>Step size when searching for the force of a high shot, as a fraction of the bow's full force.</summary>
    private const float PullStep = 0.005f;

    /// <summary>
    /// How much the aiming error also affects the force of high shots. At 0.5, an error of one degree changes the force by about 0.9%.
    /// </summary>
    private const float PullErrorFactor = 0.5f;

    /// <summary>Aiming error in degrees.</summary>
    private float aimingError;
    private Routine? turnRoutine;

    /// <summary>Whether the archer is ready to aim, with no status effect in progress.</summary>
    private bool CanAct => Archer.PostEffectActions == 0 && Body.IsReady;

    /// <summary>Initialises the controller. Called once.</summary>
    /// <param name="setup">Aiming error in degrees, as a <see cref="float"/>.</param>
    public override void Setup(object setup)
    {
        aimingError = (float)setup;
        ListenToTurns(
            shown: shooter => OnWisplingShownHandler(shooter),
            switched: OnSwitched,
            postEffectEnded: OnPostEffectEnded,
            timedOut: OnTimedOut);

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
        if (IsOwn(shooter)) turnRoutine = StartRoutine(PlayTurn());
    }

    private void OnTimedOut(Location shooter)
    {
        if (!IsOwn(shooter)) return;
        turnRoutine?.Stop();
        Archer.SkipTurn();
    }

    /// <summary>Coroutine that chooses an arrow, aims and shoots. Starts again if the archer is interrupted.</summary>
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

            var (aim, pull) = FindShot(Archer, Body.ArrowFactory.CurrentArrow!.GetAero(), aimingError);
            aim += GetRandomError() * aimingError / 180;
            if (pull < 1)
                pull = Math.Clamp(pull * (1 + GetRandomError() * aimingError.ToRadians() * PullErrorFactor), MinPull, 1);

            float compensatedOffset = 0;
            Archer.Notifier.BeginAim();
            for (float time = 0; time < AimTime && !Archer.IsAimInterrupted; time += Time.Delta)
            {
                compensatedOffset += (Archer.AimAngleOffset - compensatedOffset) * MathF.Min(1, Time.Delta / ReactionTime);
                Archer.Notifier.PullAim(aim - compensatedOffset, pull * time / AimTime);
                yield return null;
            }

            if (Archer.IsAimInterrupted) continue;

            Archer.Notifier.Shoot(aim - compensatedOffset, pull);
            Archer.EndTurn(skipped: false);
            TurnController.I.OnShotDone();
            yield break;
        }
    }

    /// <summary>Returns the type of a remaining special arrow, or the plain type if there are none left.</summary>
    private ArrowheadType ChooseArrow() =>
        Archer.ArrowStacks.Values
            .Where(static stack => !stack.IsUnlimited() && stack.GetAmount() > 0)
            .Select(static stack => stack.ArrowType)
            .FirstOrDefault(ArrowheadType.Empty);

    /// <summary>
    /// Finds a shot past the obstacles: a flat one if it is safe, otherwise a high one if its path is clear. If neither is possible,
    /// returns the flat one. Arc arrows are shot high if possible, because that makes them stronger.
    /// </summary>
    /// <param name="archer">The shooter.</param>
    /// <param name="aero">Aerodynamics of the current arrow.</param>
    /// <param name="aimingError">
    /// Aiming error in degrees. A flat shot is only safe if it clears the obstacles even when it is off by this much.
    /// </param>
    /// <returns>Aim from 0 (straight down) to 1 (straight up), and force as a fraction of the bow's full force.</returns>
    internal static (float Aim, float Pull) FindShot(Archer archer, Aero aero, float aimingError)
    {
        var target = RoundController.I.GetCurrentTargetArcher().Body.Position + new Vector2(0, TargetHeight);
        float flatAim = MinFlatAim;
        float lobPull = MinPull;
        float aimTolerance = aimingError / 180;

        while (flatAim < MaxFlatAim && Try(flatAim, 1).GetHeightAbove(target) < 0) flatAim += AimStep;
        while (lobPull < 1 && Try(LobAim, lobPull).GetHeightAbove(target) < 0) lobPull += PullStep;

        bool isFlatSure = archer.CurrentArrowhead != ArrowheadType.Arc
            && Array.TrueForAll([flatAim - aimTolerance, flatAim, flatAim + aimTolerance], aim => Try(aim, 1).IsClear(target));
        bool isLobBetter = !isFlatSure && lobPull < 1 && Try(LobAim, lobPull).IsClear(target);
        return isLobBetter ? (LobAim, lobPull) : (flatAim, 1);

        Trajectory Try(float aim, float pull) => new(archer, aero, aim, pull);
    }

    /// <summary>Returns a random number from -3 to 3. Two thirds of the results are between -1 and 1.</summary>
    private static float GetRandomError() => (Rnd.Value + Rnd.Value + Rnd.Value - 1.5f) * 2;

    /// <summary>Flight path of an arrow for a given aim and force.</summary>
    private readonly struct Trajectory
    {
        /// <summary>Time between two checked positions on the path, in seconds.</summary>
        private const float TimeStep = 0.02f;

        /// <summary>Maximum simulated flight time, in seconds.</summary>
        private const float MaxFlightTime = 7;

        private readonly Vector2 start;
        private readonly float speed, angle, gravity, wind;

        public Trajectory(Archer archer, Aero aero, float aim, float pull)
        {
            bool toRight = archer.OpponentSide == Side.Right;
            var points = SettingsProvider.GetAimPoints();
            var bow = toRight ? points.Points : points.GetMirroredPoints();
            start = archer.Body.Position + (Vector2)bow[(int)MathF.Round(aim * (bow.Count - 1))];

            aero.SetWindFactorByAim(aim);
            speed = archer.Bow.ForceStat * pull;
            angle = MathUtils.AimToAngle(aim, toRight).ToRadians();
            gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), aero.FlyFactor);
            wind = MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), aero, toRight, ArrowFlight.WindScale);
        }

        /// <summary>
        /// Returns how far above a point the arrow passes, in world units. Negative if the arrow passes below the point or doesn't get that
        /// far.
        /// </summary>
        public float GetHeightAbove(Vector2 point)
        {
            for (float time = 0; time < MaxFlightTime; time += TimeStep)
            {
                var at = MathUtils.GetTrajectoryOffset(speed, time, angle, gravity, wind);
                if (MathF.Abs(at.X) >= MathF.Abs(point.X - start.X)) return start.Y + at.Y - point.Y;
            }
            return float.MinValue;
        }

        /// <summary>Returns whether the path to a target is clear of obstacles and animals.</summary>
        public bool IsClear(Vector2 target)
        {
            int obstacles = 1 << GameLayers.Obstacle | 1 << GameLayers.BirdAndRT;
            float distance = MathF.Abs(target.X - start.X) - 1;
            var hit = MathUtils.TraceTrajectoryWithin(obstacles, draw: false, start, speed, angle, gravity, wind, distance, SKColors.White);
            return hit.Collider is null;
        }
    }
}
