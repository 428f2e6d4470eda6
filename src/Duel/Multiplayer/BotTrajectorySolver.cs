using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;
using Morvek.Common.Async;
using SkiaSharp;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Finds shots that hit the opponent, by simulating arrow flights for many aims and launch speeds. Moving obstacles are ignored, because a
/// bot that could avoid them all would be no fun to play against. Use <see cref="IsPathBlocked"/> to check for them afterwards.
/// </summary>
public static class BotTrajectorySolver
{
    /// <summary>Number of aims tried per frame.</summary>
    private const int AimsPerFrame = 4;

    /// <summary>Weakest shot to try, as a fraction of the bow's full force.</summary>
    private const float MinPull = 0.27f;

    /// <summary>Difference in strength from one tried shot to the next, as a fraction of the bow's full force.</summary>
    private const float PullStep = 0.01f;

    /// <summary>Lowest aim to try, slightly above straight ahead (0.5).</summary>
    private const float MinAim = 0.53f;

    /// <summary>Highest aim to try, 45 degrees above straight ahead.</summary>
    private const float MaxAim = 0.75f;

    /// <summary>Launch speed above which arc shots are tried, in world units per second.</summary>
    private const float MinArcSpeed = 9;

    /// <summary>Difference in launch speed from one tried arc shot to the next, in world units per second.</summary>
    private const float ArcSpeedStep = 0.05f;

    /// <summary>Searches for a shot that hits the opponent. The search is spread over several frames.</summary>
    /// <param name="start">Position of the archer.</param>
    /// <param name="bowPoints">Start positions of the arrow, relative to the archer, for aims evenly spaced from 0 to 1.</param>
    /// <param name="aero">How gravity and wind affect the arrow.</param>
    /// <param name="bowForce">Launch speed of an arrow when the bow is fully drawn, in world units per second.</param>
    /// <param name="towardRight">Whether the archer shoots to the right.</param>
    /// <param name="isArcShot">True to find the steepest shot, false to find the flattest.</param>
    /// <param name="ignoreWind">Whether to search as if there were no wind.</param>
    /// <param name="draw">Whether to draw the trajectory that was found, for debugging.</param>
    /// <param name="done">
    /// Called once with the result, unless the task is stopped. If no shot hits the target, <see cref="BotAimSolution.Found"/> is false and
    /// the result contains the final aim that was tried.
    /// </param>
    public static TaskInfo FindShotAsync(
        Vector2 start, IReadOnlyList<Vector2> bowPoints, Aero aero, float bowForce, bool towardRight, bool isArcShot, bool ignoreWind, bool draw,
        Action<BotAimSolution> done) =>
        Tasks.StartAsync(Search(start, bowPoints, new ArrowForces(aero, towardRight, ignoreWind), bowForce, isArcShot, draw, done));

    /// <summary>Searches for a shot synchronously, however long it takes. Use <see cref="FindShotAsync"/> during a battle.</summary>
    public static BotAimSolution FindShot(
        Vector2 start, IReadOnlyList<Vector2> bowPoints, Aero aero, float bowForce, bool towardRight, bool isArcShot, bool ignoreWind)
    {
        var answer = default(BotAimSolution);
        var search = Search(start, bowPoints, new ArrowForces(aero, towardRight, ignoreWind), bowForce, isArcShot, draw: false, found => answer = found);
        while (search.MoveNext()) { }
        return answer;
    }

    /// <summary>Finds a shot for the archer's current arrow synchronously. Takes up to 60 ms if no arc shot hits the target.</summary>
    public static BotAimSolution FindShot(Archer archer, Vector2 start, bool isArcShot, bool ignoreWind) => SolveShot(
        start, archer.Body.ArrowFactory.CurrentArrow!.GetAero(), archer.Bow.ForceStat, archer.OpponentSide == Side.Right, MinAim, isArcShot, ignoreWind);

    /// <summary>Finds a shot synchronously. Direct shots are only tried with the bow fully drawn.</summary>
    /// <param name="start">Start position of the arrow.</param>
    /// <param name="aero">How gravity and wind affect the arrow.</param>
    /// <param name="bowForce">Launch speed of an arrow when the bow is fully drawn, in world units per second.</param>
    /// <param name="towardRight">Whether the archer shoots to the right.</param>
    /// <param name="minAim">Lowest aim to try.</param>
    /// <param name="isArcShot">True to find the steepest shot, false to find the flattest.</param>
    /// <param name="ignoreWind">Whether to search as if there were no wind.</param>
    public static BotAimSolution SolveShot(Vector2 start, Aero aero, float bowForce, bool towardRight, float minAim, bool isArcShot, bool ignoreWind)
    {
        var forces = new ArrowForces(aero, towardRight, ignoreWind);
        int steps = isArcShot ? 200 : 100;
        float aim = minAim;
        float speedLimit = isArcShot ? MinArcSpeed : bowForce - ArcSpeedStep;

        using (IgnoreMovingObstacles())
        {
            for (int i = 0; i < steps; i++)
            {
                aim = float.Lerp(minAim, MaxAim, (isArcShot ? steps - i : i) / (float)steps);
                if (isArcShot) forces.SetAim(aim);
                for (float speed = bowForce; speed > speedLimit; speed -= ArcSpeedStep)
                {
                    if (!forces.HitsTarget(start, aim, speed)) continue;
                    return new(aim, Math.Clamp(speed / bowForce, 0, 1), Found: true);
                }
            }
        }
        return new(aim, 1, Found: false);
    }

    /// <summary>Returns whether an obstacle or a bird currently blocks the given shot.</summary>
    public static bool IsPathBlocked(Vector2 start, IReadOnlyList<Vector2> bowPoints, float aim, float force, bool towardRight, Aero aero, bool ignoreWind)
    {
        var forces = new ArrowForces(aero, towardRight, ignoreWind);
        int hitLayer = GetFirstHitLayer(start, bowPoints, aim, force, forces, SettingsProvider.GetBotSettings().DistanceDynamic);
        return hitLayer == GameLayers.Obstacle || hitLayer == GameLayers.BirdAndRT || hitLayer == GameLayers.Fish;
    }

    /// <summary>Returns whether a stationary obstacle blocks the given shot. Moving obstacles are ignored.</summary>
    public static bool IsObstacleInTheWay(Vector2 start, IReadOnlyList<Vector2> bowPoints, float aim, float force, bool towardRight, Aero aero, bool ignoreWind)
    {
        using (IgnoreMovingObstacles())
        {
            var forces = new ArrowForces(aero, towardRight, ignoreWind);
            return GetFirstHitLayer(start, bowPoints, aim, force, forces, SettingsProvider.GetBotSettings().DistanceStatic) == GameLayers.Obstacle;
        }
    }

    /// <summary>Finds a shot for a cannon, which always fires at full speed.</summary>
    public static BotAimSolution FindCannonShot(Vector2 start, Aero aero, float speed, bool towardRight)
    {
        const int steps = 200;
        var forces = new ArrowForces(aero, towardRight, ignoreWind: false);
        for (int i = 0; i < steps; i++)
        {
            float aim = float.Lerp(MinAim, MaxAim, i / (float)steps);
            if (forces.HitsTarget(start, aim, speed, GameLayers.AITargetGeometryMask)) return new(aim, 1, Found: true);
        }
        return new(MaxAim, 1, Found: false);
    }

    private static IEnumerator Search(
        Vector2 start, IReadOnlyList<Vector2> bowPoints, ArrowForces forces, float bowForce, bool isArcShot, bool draw, Action<BotAimSolution> done)
    {
        int count = bowPoints.Count;
        int step = isArcShot ? -1 : 1;
        int first = isArcShot ? count - 1 - (int)(SettingsProvider.GetBotSettings().ArcLimit * count) : 0;

        var answer = new BotAimSolution(0, 1, Found: false);
        for (int i = first; i >= 0 && i < count && !answer.Found; i += step)
        {
            if (i != first && i % AimsPerFrame == 0) yield return null;
            float aim = i / (count - 1f);
            if (isArcShot) forces.SetAim(aim);
            answer = FindStrongestShot(start + bowPoints[i], aim, bowForce, forces);
            if (answer.Found && draw) forces.HitsTarget(start + bowPoints[i], aim, answer.Pull * bowForce, draw: true);
        }
        done(answer);
    }

    /// <summary>Returns the strongest shot at this aim that reaches the target.</summary>
    private static BotAimSolution FindStrongestShot(Vector2 start, float aim, float bowForce, ArrowForces forces)
    {
        using (IgnoreMovingObstacles())
        {
            for (float pull = 1; pull >= MinPull; pull -= PullStep)
                if (forces.HitsTarget(start, aim, pull * bowForce)) return new(aim, pull, Found: true);
        }
        return new(aim, 1, Found: false);
    }

    /// <summary>Returns the layer of the first object that the arrow would hit, or -1 if there is none.</summary>
    private static int GetFirstHitLayer(Vector2 start, IReadOnlyList<Vector2> bowPoints, float aim, float force, ArrowForces forces, float distance)
    {
        forces.SetAim(aim);
        int point = Math.Clamp((int)(bowPoints.Count * aim), 0, bowPoints.Count - 1);
        var hit = MathUtils.TraceTrajectoryWithin(
            GameLayers.GeometryObstacleBirdAITargetMask, draw: false, start + bowPoints[point], force, forces.GetAngle(aim), forces.Gravity, forces.Wind,
            distance, SKColors.White);
        return hit.Collider?.Object.Layer ?? -1;
    }

    /// <summary>Makes raycasts pass through moving obstacles until the returned value is disposed.</summary>
    private static IgnoreObstaclesScope IgnoreMovingObstacles() => new();

    private readonly ref struct IgnoreObstaclesScope
    {
        public IgnoreObstaclesScope() => ObstaclesController.I.SetIgnoreRaycast(true);

        public void Dispose() => ObstaclesController.I.SetIgnoreRaycast(false);
    }

    /// <summary>Gravity and wind that act on an arrow.</summary>
    private sealed class ArrowForces
    {
        private readonly bool towardRight, ignoreWind;
        private Aero aero;

        public ArrowForces(Aero aero, bool towardRight, bool ignoreWind)
        {
            (this.aero, this.towardRight, this.ignoreWind) = (aero, towardRight, ignoreWind);
            Gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), aero.FlyFactor);
            UpdateWind();
        }

        public float Gravity { get; }

        public float Wind { get; private set; }

        public float GetAngle(float aim) => MathUtils.AimToAngle(aim, towardRight).ToRadians();

        /// <summary>Adjusts the wind to an aim. An arrow's wind resistance can depend on how steeply it is shot.</summary>
        public void SetAim(float aim)
        {
            aero.SetWindFactorByAim(aim);
            UpdateWind();
        }

        /// <summary>Returns whether the target is the first thing the arrow hits.</summary>
        public bool HitsTarget(Vector2 start, float aim, float speed, int? mask = null, bool draw = false) =>
            MathUtils.TraceTrajectory(start, speed, GetAngle(aim), Gravity, Wind, mask ?? GameLayers.GeometryObstacleBirdAITargetMask, draw)
                .Collider?.Object.Layer == GameLayers.AITarget;

        private void UpdateWind() => Wind = ignoreWind ? 0 : MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), aero, towardRight, ArrowFlight.WindScale);
    }
}
