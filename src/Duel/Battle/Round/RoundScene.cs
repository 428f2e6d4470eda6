using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Ui;

namespace Kelthorn.Battle;

/// <summary>What the scene of a battle consists of.</summary>
public static class RoundScene
{
    public static void Build() => Build(new RoundController());

    public static void Build(RoundController round)
    {
        GameLayers.SetCollisions(Stage.Current.Physics);
        RoundCamera.Create();
        Add<LevelController>();
        Add<ShotTimerController>();
        Add<PoolController>();
        if (!UIManager.Exists) Templates.Create(RoundUI.TemplatePath);        // else the manager brings it
        new SceneObject(nameof(RoundController)).Add(round);
    }

    private static void Add<T>() where T : Component, new() => new SceneObject(typeof(T).Name).Add<T>();
}
