using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Tools.Online;

/// <summary>Writes down what the player of a headless game would see and hear during a duel. Call <see cref="Update"/> every frame.</summary>
internal sealed class Spectator : IDisposable
{
    /// <summary>How far an object moves before it is written down again, in world units.</summary>
    private const float MinMovement = 0.25f;

    /// <summary>How long something stays unchanged before it is written down again, in seconds.</summary>
    private const float MaxInterval = 0.4f;

    /// <summary>How long a falling object is watched, in seconds.</summary>
    private const float FallTime = 0.7f;

    /// <summary>Maximum horizontal distance between a splash and the last known position of what has caused it, in world units.</summary>
    private const float MaxSplashDistance = 1;

    /// <summary>Minimum time between two identical sounds at the same place, in seconds. Players hear faster repetitions as one sound.</summary>
    private const float MinSoundInterval = 0.2f;

    private readonly List<Sight> sights = [];

    /// <summary>The most recent entry about each object, status effect or label.</summary>
    private readonly Dictionary<object, Sight> latest = new(ReferenceEqualityComparer.Instance);

    /// <summary>Objects that are falling, or have fallen out of the level.</summary>
    private readonly Dictionary<Drawable, Fall> falls = [];

    /// <summary>Called with each new entry.</summary>
    private readonly Action<Sight> onNoted;

    private int turn;
    private bool isOver;

    /// <summary>Creates a spectator. The round must have started.</summary>
    public Spectator(Action<Sight> onNoted)
    {
        this.onNoted = onNoted;
        SoundManager.Requested += Hear;
        TurnController.I.CamFinishedMoving += _ => turn++;
        TurnController.I.ResultKnown += ReadResult;
    }

    public IReadOnlyList<Sight> Sights => sights;

    /// <summary>Whether the player has read an explanation of the result, such as "You skipped too many turns".</summary>
    public bool HasExplanation { get; private set; }

    private bool IsWatching => !isOver && RoundController.Exists && ShotTimerController.Exists;

    public void Update()
    {
        if (!IsWatching) return;
        foreach (var drawable in Stage.Current.FindAll<Drawable>())
            if (drawable.IsRunning && !IsIgnored(drawable)) WatchObject(drawable);

        foreach (var side in (ReadOnlySpan<Side>)[Side.Left, Side.Right])
            foreach (var archer in RoundController.I.GetArchers(side)) WatchArcher(archer);
        foreach (var panel in Stage.Current.FindAll<PlayerPanel>())
            WatchPanel(panel);
    }

    public void Dispose() => SoundManager.Requested -= Hear;

    /// <summary>Whether something may look different to each player.</summary>
    private static bool IsIgnored(Drawable drawable) => GetName(drawable) is
        // The scenery moves with the camera, and each game has its own weather and visitors.
        "SceneryLayer" or "WeatherView" or "BrambleView"
        // Fragments fly in random directions, like particles.
        or "ShieldWreck"
        // Needles start right next to a shield or an obstacle. The smallest difference decides whether they hit it.
        or "NeedleBits"
        // The scenery reacts to some headshots, for example with fireworks.
        || (GetName(drawable) == "TimedDrawing" && IsAtHeadshotPoint(drawable.Transform.Position.X));

    private static bool IsAtHeadshotPoint(float x) => MathF.Abs(MathF.Abs(x) - MathF.Abs(LevelController.I.Background!.GetHeadshotPoint().X)) < 0.01f;

    /// <summary>Whether a sound may be different for each player.</summary>
    private static bool IsIgnored(string sound) => sound is
        // Visitors in the scenery.
        "TrainingUFO" or "Thunder" or "HeadshotFirework" or "SpongeSurfacing" or "SubmarineSurfacing" or "CthulhuAppearing"
        // The opponent's aim is played back roughly.
        or "WisplingPulling" or "BowPulling"
        // Dropped shields and dead birds bounce differently in each game.
        or "ShieldCollision" or "BirdHitGround"
        // Needles, see above.
        or "CactusShardHit"
        // Only the shooter is warned that time is running out.
        or "Timer";

    /// <summary>Returns the name of an object's class or particle effect.</summary>
    private static string GetName(Drawable drawable)
    {
        if (drawable is Particles) return drawable.Transform.Parent!.Object.Name;
        var type = drawable.GetType();
        return (type.DeclaringType ?? type).Name;
    }

    /// <summary>Returns where an object is in the level, or the origin if it is only displayed on the screen.</summary>
    private static Vector2 GetPlace(SceneObject item)
    {
        if (item.GetInParents<Camera>() is not null) return default; // for example the star behind a portrait after a headshot
        // Archers move and fall a little differently in each game, together with their shield and the arrows in it.
        return item.GetInParents<ArcherBody>()?.Position ?? item.Transform.Position.XY();
    }

    private void WatchObject(Drawable drawable)
    {
        var item = drawable.Object;
        var place = GetPlace(item);
        bool isDead = item.GetInParents<Bird>() is { IsHarmless: true };
        bool isFalling = isDead || item.GetInParents<Body>() is { IsKinematic: false };
        if (!isFalling) falls.Remove(drawable);
        else falls[drawable] = new(falls.TryGetValue(drawable, out var fall) ? fall.Start : Time.Now, place.X);
        if (isDead || HasFallen(drawable) || IsSplash(drawable) || !LevelController.I.Bounds.Contains(place)) return;

        string state = item.Get<ArrowController>() is not null ? "flying" : isFalling ? "falling" : "";
        if (item.Get<BaseObstacle>() is { } obstacle and not ArcherShield) state += $" {obstacle.Id} {obstacle.State}";
        if (item.Get<Pelican>() is { HasFish: true }) state += " with a fish";
        Note(drawable, $"{GetName(drawable)} {item.Name}", state, IsErratic(drawable, isFalling) ? default : place);
    }

    /// <summary>
    /// Whether an object can take different paths in both games, because the smallest difference decides what it grazes and where it bounces
    /// to. Dropped shields fall in the same way.
    /// </summary>
    private static bool IsErratic(Drawable drawable, bool isFalling) =>
        isFalling ? GetName(drawable) != "ShieldView" : GetName(drawable) == "FireballShard";

    /// <summary>
    /// Whether an object has been falling for a while. Where it comes to rest can differ, because the smallest difference decides whether it
    /// stays on the edge of a platform.
    /// </summary>
    private bool HasFallen(Drawable drawable) => falls.TryGetValue(drawable, out var fall) && Time.Now > fall.Start + FallTime;

    /// <summary>Whether a drawing is the splash of something that has fallen out of the level, such as a dead bird.</summary>
    private bool IsSplash(Drawable drawable)
    {
        var place = drawable.Transform.Position;
        bool isTrail = place == default;                    // the fading trails of arrows are drawn from the origin
        return GetName(drawable) == "TimedDrawing" && place.Y <= LevelController.I.Bounds.Bottom && !isTrail
            && falls.Any(fall => !fall.Key.IsRunning && MathF.Abs(fall.Value.X - place.X) < MaxSplashDistance);
    }

    /// <summary>
    /// Watches an archer's status effects and reactions, and what is visible on their body, such as flames. Abilities are left out, because
    /// only their owner sees the buttons.
    /// </summary>
    private void WatchArcher(Archer archer)
    {
        foreach (var effect in archer.AllPostEffects) Note(effect, $"{archer.Side} effect {effect.SourceType}", $"{effect.TurnsLeft}");
        foreach (var ailment in archer.Body.Figure.Wispling.Ailments.Active) Note(ailment, $"{archer.Side} archer is {ailment.Kind}", "");
        if (archer.Body.Keeper.IsReacting) Note(archer, $"{archer.Side} archer", archer.Body.Figure.Motion.Move.Kind);
    }

    /// <summary>Watches the numbers in an archer's HUD panel.</summary>
    private void WatchPanel(PlayerPanel panel)
    {
        foreach (var label in panel.Transform.Find("Card")!.Object.GetAllInChildren<Label>())
            if (label.Alpha > 0.5f) Note(label, $"{panel.Archer.Side} HUD {label.Name}", label.Text);
    }

    private void ReadResult(Side winner, string explanation)
    {
        isOver = true;
        HasExplanation = explanation != "";
    }

    private void Hear(string sound, Vector3? position)
    {
        if (!IsWatching || IsIgnored(sound)) return;
        var sight = CreateSight(Sight.SoundPrefix + sound, "", position?.XY() ?? default);
        if (!IsRepetition(sight)) Add(sight);
    }

    /// <summary>Whether the same sound has just been started at the same place.</summary>
    private bool IsRepetition(Sight sound) => sights.AsEnumerable().Reverse()
        .TakeWhile(last => last.Turn == sound.Turn && last.Time > sound.Time - MinSoundInterval)
        .Any(last => last.What == sound.What && Vector2.Distance(new(last.X, last.Y), new(sound.X, sound.Y)) < MinMovement);

    /// <summary>Writes down something visible, unless it has hardly changed.</summary>
    private void Note(object subject, string what, string state, Vector2 position = default)
    {
        var sight = CreateSight(what, state, position);
        if (latest.TryGetValue(subject, out var last) && last.Turn == sight.Turn && last.What == what && last.State == state
            && sight.Time < last.Time + MaxInterval && Vector2.Distance(new(last.X, last.Y), position) < MinMovement) return;
        latest[subject] = sight;
        Add(sight);
    }

    private void Add(Sight sight)
    {
        sights.Add(sight);
        onNoted(sight);
    }

    private Sight CreateSight(string what, string state, Vector2 position) =>
        new(turn, ShotTimerController.I.Elapsed, what, state, MathF.Round(position.X, 2), MathF.Round(position.Y, 2));

    /// <summary>The fall of an object.</summary>
    /// <param name="Start">Game time at which the object was first seen falling, in seconds.</param>
    /// <param name="X">Last known x coordinate of the object, in world units.</param>
    private readonly record struct Fall(double Start, float X);
}
