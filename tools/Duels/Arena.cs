using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Simulates a single battle as fast as possible, without graphics and sound. Each battle has its own stage and player profile, so the
/// result only depends on the seed.
/// </summary>
internal sealed class Arena : IDisposable
{
    private const string SceneName = "Duel";

    /// <summary>Game time after which a battle counts as stuck, in seconds.</summary>
    private const double LongestBattle = 1800;

    /// <summary>Maximum game time until everything has come to rest after a battle, in seconds.</summary>
    private const double LongestRest = 15;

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

    /// <summary>Simulates a battle and returns the result.</summary>
    /// <param name="seed">Seed of all random numbers in the battle.</param>
    /// <param name="arrange">Creates the encounter for a seed. Can use random numbers, which also depend on the seed.</param>
    /// <param name="watch">
    /// Called when the battle begins. Receives a list to which problems can be added at any time during the battle.
    /// </param>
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

        if (duel is null)
        {
            problems.Add("the battle didn't begin");
            return new(seed, encounter, Winner: null, [], problems);
        }

        watch?.Invoke(problems);
        if (!stage.RunUntil(() => duel.IsOver, LongestBattle))
            problems.Add($"the battle isn't over after {duel.Turns.Count} turns; still active: {ActorsCounter.I.Names}");
        else if (!stage.RunUntil(static () => ActorsCounter.I.Count == 0, LongestRest))
            problems.Add($"still active after the battle: {ActorsCounter.I.Names}");

        return new(seed, encounter, duel.Winner, duel.Turns, problems);
    }

    private void Note(string text, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) problems.Add($"{text}{line}");
    }
}
