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
/// Looks for shots that reach the mark on the target's body, by trying. What it tries is what the arrow would fly. Obstacles don't count in a search: a bot
/// that knew every way past them would be no fun; <see cref="IsObstacleInTheWay"/> tells it afterwards.
/// </summary>
public static class BotTrajectorySolver
{
    /// <summary>Aims tried in a frame.</summary>
    private const int AimsPerFrame = 4;

    /// <summary>Of the bow's force: the weakest shot tried, and the step between two.</summary>
    private const float WeakestPull = 0.27f, PullStep = 0.01f;

    /// <summary>A little above straight ahead, and halfway up.</summary>
    private const float LowestAim = 0.53f, HighestAim = 0.75f;

    private const float SlowestArc = 9, ArcSpeedStep = 0.05f;

    /// <summary>Searches a few aims in each frame, and answers once.</summary>
    /// <param name="start">Where the archer stands.</param>
    /// <param name="bowPoints">Where his arrow lies, seen from there, for aims evenly from 0 to 1.</param>
    /// <param name="aero">Of the arrow.</param>
    /// <param name="bowForce">Speed of an arrow at full pull.</param>
    /// <param name="towardRight">Where he shoots.</param>
    /// <param name="isArcShot">The highest shot is wanted, not the flattest.</param>
    /// <param name="ignoreWind">He doesn't think of the wind.</param>
    /// <param name="draw">Shows developers what was found.</param>
    /// <param name="done">Gets the last aim that was tried if none reaches the target. It isn't called if the task is stopped.</param>
    public static TaskInfo FindShotAsync(
        Vector2 start, IReadOnlyList<Vector2> bowPoints, Aero aero, float bowForce, bool towardRight, bool isArcShot, bool ignoreWind, bool draw,
        Action<BotAimSolution> done) =>
        Tasks.StartAsync(Search(start, bowPoints, new ArrowForces(aero, towardRight, ignoreWind), bowForce, isArcShot, draw, done));

    /// <summary>Finds a shot at once, however long it takes: for trials.</summary>
    public static BotAimSolution FindShot(
        Vector2 start, IReadOnlyList<Vector2> bowPoints, Aero aero, float bowForce, bool towardRight, bool isArcShot, bool ignoreWind)
    {
        var answer = default(BotAimSolution);
        var search = Search(start, bowPoints, new ArrowForces(aero, towardRight, ignoreWind), bowForce, isArcShot, draw: false, found => answer = found);
        while (search.MoveNext()) { }
        return answer;
    }

    /// <summary>Finds a shot at once for the arrow that the archer holds. An arc that finds nothing takes up to 60 ms.</summary>
    public static BotAimSolution FindShot(Archer archer, Vector2 start, bool isArcShot, bool ignoreWind) => SolveShot(
        start, archer.Body.ArrowFactory.CurrentArrow!.GetAero(), archer.Bow.ForceStat, archer.OpponentSide == Side.Right, LowestAim, isArcShot, ignoreWind);

    /// <param name="start">Where the arrow lies.</param>
    /// <param name="aero">Of the arrow.</param>
    /// <param name="bowForce">Speed of an arrow at full pull.</param>
    /// <param name="towardRight">Where he shoots.</param>
    /// <param name="minAim">The lowest aim that is tried.</param>
    /// <param name="isArcShot">The highest shot is wanted, not the flattest.</param>
    /// <param name="ignoreWind">He doesn't think of the wind.</param>
    public static BotAimSolution SolveShot(Vector2 start, Aero aero, float bowForce, bool towardRight, float minAim, bool isArcShot, bool ignoreWind)
    {
        var air = new ArrowForces(aero, towardRight, ignoreWind);
        int steps = isArcShot ? 200 : 100;
        float aim = minAim, slowest = isArcShot ? SlowestArc : bowForce - ArcSpeedStep;
        using (PastObstacles())
            for (int i = 0; i < steps; i++)
            {
                aim = float.Lerp(minAim, HighestAim, (isArcShot ? steps - i : i) / (float)steps);
                if (isArcShot) air.Feel(aim);
                for (float speed = bowForce; speed > slowest; speed -= ArcSpeedStep)
                    if (air.Reaches(start, aim, speed)) return new(aim, Math.Clamp(speed / bowForce, 0, 1), Found: true);
            }
        return new(aim, 1, Found: false);
    }

    /// <summary>Something stands or flies in the way of this shot at this moment.</summary>
    public static bool IsPathBlocked(Vector2 start, IReadOnlyList<Vector2> bowPoints, float aim, float force, bool towardRight, Aero aero, bool ignoreWind)
    {
        int first = FirstInTheWay(start, bowPoints, aim, force, new ArrowForces(aero, towardRight, ignoreWind), SettingsProvider.GetBotSettings().DistanceDynamic);
        return first == GameLayers.Obstacle || first == GameLayers.BirdAndRT || first == GameLayers.Fish;
    }

    /// <summary>Something that doesn't move stands in the way of this shot.</summary>
    public static bool IsObstacleInTheWay(Vector2 start, IReadOnlyList<Vector2> bowPoints, float aim, float force, bool towardRight, Aero aero, bool ignoreWind)
    {
        using (PastObstacles())
            return FirstInTheWay(start, bowPoints, aim, force, new ArrowForces(aero, towardRight, ignoreWind), SettingsProvider.GetBotSettings().DistanceStatic) == GameLayers.Obstacle;
    }

    /// <summary>For a cannon, which always shoots with full force.</summary>
    public static BotAimSolution FindCannonShot(Vector2 start, Aero aero, float speed, bool towardRight)
    {
        const int steps = 200;
        var air = new ArrowForces(aero, towardRight, ignoreWind: false);
        for (int i = 0; i < steps; i++)
        {
            float aim = float.Lerp(LowestAim, HighestAim, i / (float)steps);
            if (air.Reaches(start, aim, speed, GameLayers.AITargetGeometryMask)) return new(aim, 1, Found: true);
        }
        return new(HighestAim, 1, Found: false);
    }

    private static IEnumerator Search(
        Vector2 start, IReadOnlyList<Vector2> bowPoints, ArrowForces air, float bowForce, bool isArcShot, bool draw, Action<BotAimSolution> done)
    {
        int count = bowPoints.Count, step = isArcShot ? -1 : 1;
        int first = isArcShot ? count - 1 - (int)(SettingsProvider.GetBotSettings().ArcLimit * count) : 0;
        var answer = new BotAimSolution(0, 1, Found: false);
        for (int i = first; i >= 0 && i < count && !answer.Found; i += step)
        {
            if (i != first && i % AimsPerFrame == 0) yield return null;
            float aim = i / (count - 1f);
            if (isArcShot) air.Feel(aim);
            answer = StrongestShot(start + bowPoints[i], aim, bowForce, air);
            if (answer.Found && draw) air.Reaches(start + bowPoints[i], aim, answer.Pull * bowForce, draw: true);
        }
        done(answer);
    }

    private static BotAimSolution StrongestShot(Vector2 start, float aim, float bowForce, ArrowForces air)
    {
        using (PastObstacles())
            for (float pull = 1; pull >= WeakestPull; pull -= PullStep)
                if (air.Reaches(start, aim, pull * bowForce)) return new(aim, pull, Found: true);
        return new(aim, 1, Found: false);
    }

    /// <summary>The layer of what the arrow would meet first; -1 for nothing.</summary>
    private static int FirstInTheWay(Vector2 start, IReadOnlyList<Vector2> bowPoints, float aim, float force, ArrowForces air, float distance)
    {
        air.Feel(aim);
        int point = Math.Clamp((int)(bowPoints.Count * aim), 0, bowPoints.Count - 1);
        var hit = MathUtils.TraceTrajectoryWithin(
            GameLayers.GeometryObstacleBirdAITargetMask, false, start + bowPoints[point], force, air.AngleOf(aim), air.Gravity, air.Wind, distance, SKColors.White);
        return hit.Collider?.Object.Layer ?? -1;
    }

    /// <summary>Until it is disposed of, lines pass through obstacles that move.</summary>
    private static ObstaclesAside PastObstacles() => new();

    private readonly ref struct ObstaclesAside
    {
        public ObstaclesAside() => ObstaclesController.I.SetIgnoreRaycast(true);

        public void Dispose() => ObstaclesController.I.SetIgnoreRaycast(false);
    }

    /// <summary>What an arrow feels of gravity and wind.</summary>
    private sealed class ArrowForces
    {
        private readonly bool towardRight, ignoreWind;
        private Aero aero;

        public ArrowForces(Aero aero, bool towardRight, bool ignoreWind)
        {
            (this.aero, this.towardRight, this.ignoreWind) = (aero, towardRight, ignoreWind);
            Gravity = MathUtils.ReduceByFraction(PlayTerms.I.GetGravity(), aero.FlyFactor);
            FeelWind();
        }

        public float Gravity { get; }

        public float Wind { get; private set; }

        public float AngleOf(float aim) => MathUtils.AimToAngle(aim, towardRight).ToRadians();

        /// <summary>Some arrows feel less wind when they are shot high.</summary>
        public void Feel(float aim)
        {
            aero.SetWindFactorByAim(aim);
            FeelWind();
        }

        /// <summary>Whether the mark is the first thing that the arrow meets.</summary>
        public bool Reaches(Vector2 start, float aim, float speed, int? mask = null, bool draw = false) =>
            MathUtils.TraceTrajectory(start, speed, AngleOf(aim), Gravity, Wind, mask ?? GameLayers.GeometryObstacleBirdAITargetMask, draw)
                .Collider?.Object.Layer == GameLayers.AITarget;

        private void FeelWind() => Wind = ignoreWind ? 0 : MathUtils.GetEffectiveWind(PlayTerms.I.GetWind(), aero, towardRight, ArrowFlight.WindScale);
    }
}
