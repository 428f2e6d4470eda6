using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Initialises all game systems in order, then starts the game. Add new systems to <see cref="QueueSystems"/>.</summary>
public sealed class EntryPoint : Component
{
    private readonly InitializationQueue queue = new(progress => ProgressChanged.Raise(progress));
    private readonly SaveProvider saveProvider = new();
    private readonly UpdateManager updateManager = new();
    private readonly GDPRManager consent = new();

    /// <summary>Raised during start-up with the current progress, from 0 to 1.</summary>
    public static event Action<float>? ProgressChanged;

    protected override void OnStarted()
    {
        GameLogger.Init();
        new SceneObject(nameof(LogSender)).Add<LogSender>();
        Rnd.Seed(GameManager.Seed ?? (int)TimeManager.UtcNow.Ticks);
        NetwrokStateManager.ProbeSites = ClientSettings.Current.ProbeSites;
        ShopState.Store = ClientSettings.Current.Store == "Sandbox" ? Script.CreateInstance<SandboxStore>(isImmortal: true) : new GemStore();
        SessionCounter.CountLaunch();

        CreateManagers();
        HitAnimationVariants.InitCycles();
        QueueSystems();
        queue.Add(FinishInitialization);

        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(EntryPoint), "StartGame");
        queue.Run();
    }

    /// <summary>Creates the managers that live as long as the application.</summary>
    private static void CreateManagers()
    {
        StyleManager.InitInstanceFromEmptyGameObject();
        RemoteConfigManager.InitInstanceFromEmptyGameObject();
        AnalyticsAggregator.InitInstanceFromEmptyGameObject();
        AttributionService.InitInstanceFromEmptyGameObject();
        OfferManager.InitInstanceFromEmptyGameObject();
        MobileAdsManager.InitInstanceFromEmptyGameObject();
        InGameCalendarEventManager.InitInstanceFromEmptyGameObject();
        EnvironmentManager.InitInstanceFromEmptyGameObject();
        NotificationsManager.InitInstanceFromEmptyGameObject();
        RatingPrompt.InitInstanceFromEmptyGameObject();
        BattlePassManager.InitInstanceFromEmptyGameObject();
        QuestManager.InitInstanceFromEmptyGameObject();
    }

    private void QueueSystems()
    {
        queue.Add(NetwrokStateManager.I, waitInit: true);
        queue.Add(TimeManager.I, waitInit: true);
        queue.Add(saveProvider, waitInit: true);
        queue.Add(Localization.I, waitInit: true);
        queue.Add(updateManager, waitInit: true);
        queue.Add(SaveDataTransfer.I, waitInit: true);
        queue.Add(new UnreadableSaveNotice(), waitInit: true);

        queue.Add(RemoteConfigManager.Instance, waitInit: false);
        queue.Add(consent, waitInit: true);
        queue.Add(AnalyticsAggregator.Instance, waitInit: true);
        queue.Add(AttributionService.Instance, waitInit: true);

        queue.Add(ServerCommunication.I, waitInit: false);
        queue.Add(InGameCalendarEventManager.Instance, waitInit: false);
        queue.Add(OfferManager.Instance, waitInit: false);
        queue.Add(MobileAdsManager.Instance, waitInit: false);
        queue.Add(NotificationsManager.Instance, waitInit: false);
        queue.Add(BattlePassManager.Instance, waitInit: true);
    }

    private static void FinishInitialization()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.StartGame);
        SystemInitializationWatcher.Instance!.AllSystemsReady += AttributionService.Instance.Events.SendRegistration;
        SystemInitializationWatcher.Instance!.StartWatch();
        ProgressChanged.Raise(1);
        GameManager.StartGame();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(EntryPoint), "StartGame");
    }
}
