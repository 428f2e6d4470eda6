using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.App;

/// <summary>Builds the objects of each scene. <see cref="UIManager"/> adds the user interface once a scene has loaded.</summary>
public static class GameScenes
{
    /// <summary>Registers all scenes and templates. Call this once, before loading the first scene.</summary>
    public static void Register()
    {
        GameTemplates.Register();
        SceneLoader.CurrentScene = SceneId.EntryPoint;
        Register(SceneId.EntryPoint, BuildEntryPoint);
        Register(SceneId.Start, BuildStart);
        Register(SceneId.Round, RoundScene.Build);
        Register(SceneId.SceneLoader, () => Add<SceneLoader>());
    }

    private static void Register(SceneId scene, Action build) => Stage.Current.Scenes.Register(scene.ToString(), build);

    private static void BuildEntryPoint()
    {
        _ = SettingsProvider.Prepare();
        EventSystem.Current.Object.Add<UIKeyInput>();

        AddImmortal<AppActiveHandler>();
        AddImmortal<MultiTouch>();
        AddImmortal<HotReloadOnReturnToApp>();
        AddImmortal<NetwrokStateManager>();
        AddImmortal<TimeManager>();
        AddImmortal<SaveDataTransfer>();
        AddImmortal<ServerCommunication>();
        AddImmortal<ServerHandler>();

        Add<SystemInitializationWatcher>();
        Add<EntryPoint>();
    }

    private static void BuildStart()
    {
        UIBackground.Create();
        ArcherMenuModel.Create();
    }

    private static SceneObject Add<T>() where T : Component, new()
    {
        var carrier = new SceneObject(typeof(T).Name);
        carrier.Add<T>();
        return carrier;
    }

    private static void AddImmortal<T>() where T : Component, new() => Add<T>().Add<Immortalizer>();
}
