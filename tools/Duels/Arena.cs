using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Where one battle is played through as fast as the machine can, with all that belongs to it but a picture and sounds. Everything in it is new, so that nothing
/// but the seed decides how the battle goes.
/// </summary>
internal sealed class Arena : IDisposable
{
    private const string SceneName = "Duel";

    /// <summary>Seconds of game time after which a battle counts as stuck, and in which all has to come to rest once it is over.</summary>
    private const double LongestBattle = 1800, LongestRest = 15;

    private readonly HeadlessStage stage = new() { AllowsFaults = true };
    private readonly List<string> problems = [];

    private Arena()
    {
        GameLogger.LogMessageReceived += Note;
        Log.Received += Note;
        stage.Stage.Renderer.IsWanted = false;
        ProfileManager.SetProfile(new());
        ProfileManager.Profile.PlayerName = "Duelist";
        GameScenes.Register();
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.Keep();
        UITransitionEffect.Create();
    }

    /// <param name="seed">Decides all that is drawn.</param>
    /// <param name="arrange">Makes up the battle.</param>
    /// <param name="watch">Looks on from its beginning, and can add to what went wrong.</param>
    public static Outcome Fight(int seed, Func<int, Encounter> arrange, Action<ICollection<string>>? watch = null)
    {
        using var arena = new Arena();
        Rnd.Seed(seed);
        HitAnimationVariants.InitCycles();
        return arena.Play(seed, arrange(seed), watch);
    }

    public void Dispose()
    {
        stage.Dispose();
        GameLogger.LogMessageReceived -= Note;
        Log.Received -= Note;
    }

    private Outcome Play(int seed, Encounter encounter, Action<ICollection<string>>? watch)
    {
        Duel? duel = null;
        stage.Stage.Scenes.Register(SceneName, () => RoundScene.Build((_, round) => duel = new Duel(round, encounter)));
        stage.Stage.Scenes.Load(SceneName);
        stage.Frames(2);
        if (duel is not null) watch?.Invoke(problems);
        if (duel is null) problems.Add("it didn't begin");
        else if (!stage.RunUntil(() => duel.IsOver, LongestBattle)) problems.Add($"it doesn't end after {duel.Turns.Count} turns; still acting: {ActorsCounter.I.Names}");
        else if (!stage.RunUntil(static () => ActorsCounter.I.Count == 0, LongestRest)) problems.Add($"left over: {ActorsCounter.I.Names}");
        return new(seed, encounter, duel?.Winner, duel?.Turns ?? [], problems);
    }

    private void Note(string text, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) problems.Add($"{text}{line}");
    }
}
