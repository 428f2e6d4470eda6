using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>
/// Simulates a single battle as fast as possible, without graphics and sound. Each battle runs in a fresh game instance with a new player
/// profile, so the result depends only on the seed.
/// </summary>
internal sealed class BattleSimulator : IDisposable
{
    private const string SceneName = "Duel";

    /// <summary>Game time after which an unfinished battle is aborted and reported as a problem, in seconds.</summary>
    private const double BattleTimeout = 1800;

    /// <summary>Maximum game time for all movement and effects to end after a battle, in seconds.</summary>
    private const double RestTimeout = 15;

    private readonly HeadlessStage stage = new() { AllowsErrors = true };
    private readonly List<string> problems = [];

    private BattleSimulator()
    {
        GameLogger.LogMessageReceived += OnLogMessage;
        Log.Received += OnLogMessage;
        stage.Stage.Renderer.HasViewer = false;

        ProfileManager.SetProfile(new());
        ProfileManager.Profile.PlayerName = "Duelist";
        GameScenes.Register();
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.MakePersistent();
        UITransitionEffect.Create();
    }

    /// <summary>Simulates a battle and returns the result.</summary>
    /// <param name="seed">Random seed of the battle.</param>
    /// <param name="createEncounter">
    /// Chooses the archers and the level for the given seed. May use <see cref="Rnd"/>, which has already been seeded.
    /// </param>
    /// <param name="onBegin">
    /// Called when the battle begins. Receives a list to which problems can be added at any time during the battle.
    /// </param>
    public static SimulationResult Fight(int seed, Func<int, Encounter> createEncounter, Action<ICollection<string>>? onBegin = null)
    {
        using var arena = new BattleSimulator();
        Rnd.Seed(seed);
        HitAnimationVariants.InitCycles();
        return arena.Play(seed, createEncounter(seed), onBegin);
    }

    public void Dispose()
    {
        stage.Dispose();
        GameLogger.LogMessageReceived -= OnLogMessage;
        Log.Received -= OnLogMessage;
    }

    private SimulationResult Play(int seed, Encounter encounter, Action<ICollection<string>>? onBegin)
    {
        SimulatedDuel? duel = null;
        stage.Stage.Scenes.Register(SceneName, () => RoundScene.Build((_, round) => duel = new SimulatedDuel(round, encounter)));
        stage.Stage.Scenes.Load(SceneName);
        stage.Frames(2);

        if (duel is null)
        {
            problems.Add("the battle didn't begin");
            return new(seed, encounter, Winner: null, [], problems);
        }

        onBegin?.Invoke(problems);
        if (!stage.RunUntil(() => duel.IsOver, BattleTimeout))
            problems.Add($"the battle isn't over after {duel.Turns.Count} turns; still active: {ActorsCounter.I.Names}");
        else if (!stage.RunUntil(static () => ActorsCounter.I.Count == 0, RestTimeout))
            problems.Add($"still active after the battle: {ActorsCounter.I.Names}");

        return new(seed, encounter, duel.Winner, duel.Turns, problems);
    }

    private void OnLogMessage(string text, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) problems.Add($"{text}{line}");
    }
}
