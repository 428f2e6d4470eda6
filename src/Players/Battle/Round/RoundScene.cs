using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Builds the battle scene.</summary>
public static class RoundScene
{
    /// <summary>Builds the scene with the standard game modes.</summary>
    public static void Build() => Build(CreateMode);

    /// <summary>Builds the scene with custom game modes, for tests and developer tools.</summary>
    /// <param name="createMode">Creates the battle mode object for a <see cref="GameMode"/>.</param>
    public static void Build(Func<GameMode, IRoundController, FightBeh> createMode)
    {
        GameLayers.SetCollisions(Stage.Current.Physics);
        RoundCamera.Create();
        Add<LevelController>();
        Add<ShotTimerController>();
        Add<PoolController>();
        if (!UIManager.Exists) Templates.Create(RoundUI.TemplatePath); // otherwise, the UI manager creates it
        new SceneObject(nameof(RoundController)).Add(new RoundController { CreateMode = createMode, AttachController = ArcherFactory.AttachController });
    }

    public static FightBeh CreateMode(GameMode mode, IRoundController round) => mode switch
    {
        GameMode.SinglePlayer => new SPFightBeh(round),
        GameMode.Doll => new DollFightBeh(round),
        GameMode.Training => new TrainingFightBeh(round),
        GameMode.WithFriendOffline => new WithFriendOfflineFightBeh(round),
        GameMode.MultiPlayer => new MPFightBeh(round),
        GameMode.WithFriendOnline => new WithFriendOnlineFightBeh(round),
        _ => throw new UnsupportedValueException(mode),
    };

    private static void Add<T>() where T : Component, new() => new SceneObject(typeof(T).Name).Add<T>();
}
