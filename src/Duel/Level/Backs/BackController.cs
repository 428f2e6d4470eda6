using System.Collections;
using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Base class for battle backgrounds, including scenery, weather, ambient sound and occasional visitors such as a balloon. The background
/// reacts to the battle but never affects the result, so it can differ between the two clients.
/// </summary>
public abstract class BackController(PaperWorld world, string ambience) : Script
{
    /// <summary>Sorting order of the platforms. The weather is drawn in front of them, and the battle in front of the weather.</summary>
    internal const int PlatformOrder = -10;

    /// <summary>Probability that the background reacts to a headshot.</summary>
    private const float HeadshotChance = 0.6f;

    /// <summary>Duration of the background's reaction to a headshot, in seconds.</summary>
    private const float HeadshotTime = 3.2f;

    /// <summary>Distance between the archers for which <see cref="judgePosition"/> is defined, in world units.</summary>
    private const float ReferenceDistance = 22;

    /// <summary>How quickly the scenery responds to wind changes, per second. Higher values respond faster.</summary>
    private const float WindRate = 2.5f;

    /// <summary>Duration of a splash, in seconds.</summary>
    internal const float SplashTime = 0.9f;

    /// <summary>Delay of the next turn after a splash, so players can see it, in seconds.</summary>
    private const float SplashTurnDelay = 0.6f;

    /// <summary>
    /// Position of the judge who holds up a score after a headshot on the right archer, in world units. Behind the inner end of the
    /// platform.
    /// </summary>
    private static readonly Vector2 judgePosition = new(9.65f, LevelTemplates.StandHeight);

    private readonly List<Visit> visits = [];
    private readonly List<SceneObject> farLayers = [];
    private float distance;
    private float wind;

    public PaperWorld World => world;

    /// <summary>Current time, wind and headshot reaction, for drawing the scenery.</summary>
    public SceneryState State { get; protected set; } = new(0, 0);

    /// <summary>Sets the distance between the archers, in world units.</summary>
    public void SetDistance(float value) => distance = value;

    /// <summary>Called when an archer has been hit on the head. The background reacts to a random selection of these hits.</summary>
    public void OnHeadshot()
    {
        if (!Rnd.Chance(HeadshotChance)) return;
        State = State with { Headshot = 0 };
        Celebrate();
    }

    /// <summary>
    /// Called when an object has left the level. If it fell below the bottom edge, shows a splash and holds the next turn until the splash
    /// is over.
    /// </summary>
    /// <param name="position">Position of the object.</param>
    public void OnObjectLost(Vector2 position)
    {
        float edge = LevelController.I.Bounds.Bottom;
        if (position.Y >= edge) return;

        TimedDrawing.Show(new(position.X, edge, 0), SplashTime, (paper, progress) => world.Scenery.DrawSplash(paper, progress));
        ActorsCounter.I.Add(this);
        ActorsCounter.I.Remove(this, SplashTurnDelay);
    }

    /// <summary>
    /// Returns the world position for the reaction to a headshot: next to the target archer, so the archer doesn't cover it.
    /// </summary>
    public Vector3 GetHeadshotPoint()
    {
        int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
        return new((judgePosition.X + (distance - ReferenceDistance) / 2) * side, judgePosition.Y, 0);
    }

    /// <summary>Draws the visitors, such as a balloon or a submarine, that are currently on the given scenery layer.</summary>
    internal void DrawVisitors(Paper paper, Depth layer)
    {
        foreach (var visit in visits)
            if (visit.Layer == layer) visit.Draw(paper, ((State.Time - visit.Start) / visit.Length).Saturate());
    }

    /// <summary>Registers a layer that is attached to the camera. It is destroyed together with this background.</summary>
    internal void AddFarLayer(SceneObject layer) => farLayers.Add(layer);

    protected override void OnCreated()
    {
        Listen(() => RoundController.RoundStarted += PlayAmbience, () => RoundController.RoundStarted -= PlayAmbience);
        Listen(() => SoundManager.MusicEnabled += PlayAmbience, () => SoundManager.MusicEnabled -= PlayAmbience);
    }

    protected override void OnDestroyed()
    {
        foreach (var layer in farLayers) layer.Destroy();
    }

    protected override void OnFrame()
    {
        wind += (PlayTerms.NormalizedWind - wind) * (1 - MathF.Exp(-WindRate * Time.Delta));
        float headshot = State.Headshot < 0 ? -1 : State.Headshot + Time.Delta;
        State = State with
        {
            Time = State.Time + Time.Delta,
            Wind = wind,
            Headshot = headshot > HeadshotTime ? -1 : headshot,
            WindOffset = State.WindOffset + wind * Time.Delta,
        };
    }

    /// <summary>Plays the background's reaction to a headshot, which is different in each world.</summary>
    protected abstract void Celebrate();

    /// <summary>Shows a judge next to the target archer, holding up a score for the headshot.</summary>
    protected void ShowJudge(JudgeKind kind) =>
        TimedDrawing.Show(GetHeadshotPoint(), seconds: 2.6f, (paper, progress) => Visitors.Judge(paper, default, progress, kind));

    /// <summary>Repeats an event throughout the battle, such as a visitor or thunder, with random pauses.</summary>
    /// <param name="chance">Probability that the event happens in this battle at all, from 0 to 1.</param>
    /// <param name="firstDelay">Range of the delay before the first event, in seconds.</param>
    /// <param name="interval">Range of the pause between two events, in seconds.</param>
    /// <param name="visit">Creates a coroutine that plays the event once.</param>
    protected void RepeatEvent(float chance, PairFloat firstDelay, PairFloat interval, Func<IEnumerator> visit)
    {
        if (Rnd.Chance(chance)) StartRoutine(RunEvents(firstDelay, interval, visit));
    }

    /// <summary>Shows a visitor on a layer of the scenery. The coroutine ends when the visitor has gone.</summary>
    /// <param name="layer">Layer of the scenery. Closer layers cover the visitor.</param>
    /// <param name="seconds">Duration of the visit, in seconds.</param>
    /// <param name="draw">Draws the visitor. Receives the progress of the visit, from 0 to 1.</param>
    protected IEnumerator ShowVisitor(Depth layer, float seconds, Action<Paper, float> draw)
    {
        var visit = new Visit(layer, State.Time, seconds, draw);
        visits.Add(visit);
        yield return Wait.Seconds(seconds);
        visits.Remove(visit);
    }

    /// <summary>Converts a position on the scenery canvas to world coordinates. Only exact in the default camera view.</summary>
    protected static Vector3 ToWorldPosition(SKPoint canvas) => new((canvas.X - Style.W / 2) / Style.WorldUnit, (Style.H - canvas.Y) / Style.WorldUnit, 0);

    private void PlayAmbience() => SoundManager.PlayMusic(ambience, loop: true);

    private static IEnumerator RunEvents(PairFloat firstDelay, PairFloat interval, Func<IEnumerator> visit)
    {
        for (var pause = firstDelay; ; pause = interval)
        {
            yield return Wait.Seconds(pause.GetRandom());
            yield return visit();
        }
    }

    /// <summary>A visitor in the scenery. <see cref="Draw"/> receives the progress of the visit, from 0 to 1.</summary>
    private sealed record Visit(Depth Layer, float Start, float Length, Action<Paper, float> Draw);
}
