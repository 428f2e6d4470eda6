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
/// The world behind a battle: its scenery, its weather, its sounds, and who shows up there now and then. It shows what happens in the battle and never changes
/// it; two players see different things in it.
/// </summary>
public abstract class BackController(PaperWorld world, string ambience) : Script
{
    /// <summary>Of platforms; the air lies before them, and all that plays before the air.</summary>
    internal const int GroundOrder = -10;

    /// <summary>That a world answers a shot at the head, and for how long it does.</summary>
    private const float HeadshotChance = 0.6f, HeadshotTime = 3.2f;

    /// <summary>The archers' distance for which <see cref="judgePlace"/> holds, on the right side.</summary>
    private const float ReferenceDistance = 22;

    private const float WindRate = 2.5f, SplashTime = 0.9f, SplashSeen = 0.6f;

    /// <summary>On the inner end of the platform, behind it.</summary>
    private static readonly Vector2 judgePlace = new(9.65f, LevelTemplates.StandHeight);

    private readonly List<Visit> visits = [];
    private readonly List<SceneObject> farLayers = [];
    private float distance, wind;

    public PaperWorld World => world;

    /// <summary>What the scenery lives by.</summary>
    public SceneryState Moment { get; private set; } = new(0, 0);

    /// <summary>How far the wind has carried things: the sum of wind and time.</summary>
    public float Blown { get; private set; }

    /// <summary>Between the archers.</summary>
    public void SetDistance(float value) => distance = value;

    /// <summary>An archer was hit on the head.</summary>
    public void OnHeadshot()
    {
        if (!Rnd.Chance(HeadshotChance)) return;
        Moment = Moment with { Headshot = 0 };
        Celebrate();
    }

    /// <summary>Something is gone. Where the land ends below, something splashes up, in each world its own; the turn waits until one has seen it.</summary>
    public void OnLost(Vector2 at)
    {
        float edge = LevelController.I.Bounds.Bottom;
        if (at.Y >= edge) return;
        VisitorView.Show(new(at.X, edge, 0), SplashTime, (paper, part) => world.Scenery.Splash(paper, part));
        ActorsCounter.I.Add(this);
        ActorsCounter.I.Remove(this, SplashSeen);
    }

    /// <summary>Beside the archer who is shot at, where nobody hides him.</summary>
    public Vector3 GetHeadshotPoint()
    {
        int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
        return new((judgePlace.X + (distance - ReferenceDistance) / 2) * side, judgePlace.Y, 0);
    }

    /// <summary>Draws who is on a layer of the scenery at the moment.</summary>
    internal void DrawVisitors(Paper paper, Depth layer)
    {
        foreach (var visit in visits)
            if (visit.Layer == layer) visit.Draw(paper, ((Moment.Time - visit.Start) / visit.Length).Saturate());
    }

    /// <summary>The layer hangs on the camera, and yet goes with the background.</summary>
    internal void KeepFar(SceneObject layer) => farLayers.Add(layer);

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
        wind += (PlayTerms.Breeze - wind) * (1 - MathF.Exp(-WindRate * Time.Delta));
        Blown += wind * Time.Delta;
        float headshot = Moment.Headshot < 0 ? -1 : Moment.Headshot + Time.Delta;
        Moment = new(Moment.Time + Time.Delta, wind, headshot > HeadshotTime ? -1 : headshot);
    }

    /// <summary>What this world does besides, after a shot at the head.</summary>
    protected abstract void Celebrate();

    /// <summary>Somebody beside the target holds up how many points the shot was worth.</summary>
    protected void ShowJudge(JudgeKind kind) => VisitorView.Show(GetHeadshotPoint(), 2.6f, (paper, part) => Visitors.Judge(paper, default, part, kind));

    /// <summary>Perhaps somebody comes again and again in this battle, each time after a while.</summary>
    /// <param name="chance">That he comes at all.</param>
    /// <param name="first">Seconds before his first visit.</param>
    /// <param name="again">Seconds between two visits.</param>
    /// <param name="visit">What he does; the next pause begins at its end.</param>
    protected void Invite(float chance, PairFloat first, PairFloat again, Func<IEnumerator> visit)
    {
        if (Rnd.Chance(chance)) StartRoutine(Come(first, again, visit));
    }

    /// <summary>Shows somebody on a layer of the scenery.</summary>
    /// <param name="layer">Nearer layers hide him.</param>
    /// <param name="seconds">How long he stays.</param>
    /// <param name="draw">Gets the part of his visit that is over.</param>
    protected IEnumerator Visitor(Depth layer, float seconds, Action<Paper, float> draw)
    {
        var visit = new Visit(layer, Moment.Time, seconds, draw);
        visits.Add(visit);
        yield return Wait.Seconds(seconds);
        visits.Remove(visit);
    }

    /// <summary>Where a place of the scenery is seen in the usual view.</summary>
    protected static Vector3 PlaceOf(SKPoint canvas) => new((canvas.X - Style.W / 2) / Style.Unit, (Style.H - canvas.Y) / Style.Unit, 0);

    private void PlayAmbience() => SoundManager.PlayMusic(ambience, loop: true);

    private static IEnumerator Come(PairFloat first, PairFloat again, Func<IEnumerator> visit)
    {
        for (var pause = first; ; pause = again)
        {
            yield return Wait.Seconds(pause.GetRandom());
            yield return visit();
        }
    }

    private sealed record Visit(Depth Layer, float Start, float Length, Action<Paper, float> Draw);
}
