using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>Where battles are played through as fast as the machine can, with all that belongs to them but a picture and sounds.</summary>
internal sealed class Arena : IDisposable
{
    private const string SceneName = "Duel";

    /// <summary>Seconds of game time after which a battle counts as stuck, and in which all has to come to rest once it is over.</summary>
    private const double LongestBattle = 1800, LongestRest = 15;

    private readonly HeadlessStage stage = new() { AllowsFaults = true };
    private readonly List<string> errors = [];
    private Func<IRoundController, Duel> next = null!;
    private Duel? duel;

    public Arena()
    {
        GameLogger.LogMessageReceived += Note;
        Log.Received += Note;
        HitAnimationVariants.InitCycles();
        GameScenes.Register();
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.Keep();
        UITransitionEffect.Create();
        ProfileManager.Profile.PlayerName = "Duelist";
        stage.Stage.Scenes.Register(SceneName, () => RoundScene.Build(new RoundController { Modes = (_, round) => duel = next(round) }));
    }

    /// <summary>What was logged as an error, and battles that don't end.</summary>
    public IReadOnlyList<string> Errors => errors;

    /// <summary>Plays one battle to its end.</summary>
    public Duel Fight(int seed, Duelist left, Duelist right, World world)
    {
        Rnd.Seed(seed);
        next = round => new Duel(round, left, right, world);
        stage.Stage.Scenes.Load(SceneName);
        stage.Frames(2);
        if (duel is null) throw new InvalidOperationException($"The battle didn't begin. {string.Join('\n', errors)}");
        if (!stage.RunUntil(() => duel.IsOver, LongestBattle)) errors.Add($"Seed {seed}: the battle doesn't end after {duel.Turns} turns. Still acting: {ActorsCounter.I.Names}");
        else if (!stage.RunUntil(static () => ActorsCounter.I.Count == 0, LongestRest)) errors.Add($"Seed {seed}: left over: {ActorsCounter.I.Names}");
        return duel;
    }

    public void Dispose()
    {
        GameLogger.LogMessageReceived -= Note;
        Log.Received -= Note;
        stage.Dispose();
    }

    private void Note(string text, string line, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add($"{text}{line}");
    }
}
