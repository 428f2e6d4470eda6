using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.Json;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Tools.Online;

/// <summary>A game without a window that meets another one and duels with it. A bot moves the player's hand; everything else is as it is for players.</summary>
internal sealed class Duelist : IDisposable
{
    public const string NotMet = "the two don't find each other", Left = "a bot has taken the other player's place";

    /// <summary>Seconds of work after which a duel counts as stuck, and in which the two have to find each other.</summary>
    private const double LongestDuel = 240, LongestSearch = 120;

    /// <summary>Seconds of a frame when nothing more can happen.</summary>
    private const double LastFrames = 0.1;

    /// <summary>Milliseconds. Who waits for the other doesn't use up his processor.</summary>
    private const int Rest = 1;

    private readonly HeadlessStage stage = new() { AllowsFaults = true };
    private readonly List<string> problems = [], turns = [], log = [];
    private readonly BattleJob job;
    private readonly WorkClock clock;
    private readonly RelayedLink? trial;
    private readonly Cheater? cheater;
    private readonly Umpire? umpire;
    private Side? winner;
    private bool isBack;

    private Duelist(BattleJob job)
    {
        (this.job, clock) = (job, new(job.Patience));
        GameLogger.LogMessageReceived += Note;
        Log.Received += Note;
        Rnd.Seed(2 * job.Seed + job.Player);
        HitAnimationVariants.InitCycles();
        stage.Stage.Renderer.IsWanted = false;
        ProfileManager.SetProfile(new());
        Equip(ProfileManager.Profile);
        if (job.IsAdvanced) Improve();
        BattleHandover.EntryState = job.IsAdvanced ? VersusEntry.SearchingFriend : VersusEntry.Searching;           // no search brings such strangers together
        if (job is { Cheat: { } cheat, Player: 1 }) cheater = new(cheat, new(job.Seed));
        else if (job.Cheat is not null) umpire = new();
        GameScenes.Register();
        stage.Stage.Scenes.Register(nameof(SceneId.Start), () => isBack = true);
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.Keep();
        UIManager.Create();
        UITransitionEffect.Create();
        if (job.HasBadLink) trial = new BadLink(job);
        else if (job.Lies > 0) trial = new BentLink(Connect(job.Service), job.Lies, 2 * job.Seed + job.Player);
        NetworkControlFactory.Clock = clock;
        NetworkControlFactory.CreateLink = () => trial as IRealtime ?? Connect(job.Service);
    }

    /// <summary>Plays what it is handed until there is no more.</summary>
    public static void Serve()
    {
        while (Console.ReadLine() is { } line)
        {
            using var player = new Duelist(JsonSerializer.Deserialize<BattleJob>(line)!);
            var view = player.Play();
            if (player.job.Log is { } file) File.WriteAllLines(file, player.log);
            Console.WriteLine(JsonSerializer.Serialize(view));
        }
    }

    public static RealtimeClient Connect(Uri service) => new(new FixedServiceFinder(service), RandomNumberGenerator.GetBytes(16), TimeProvider.System);

    public void Dispose()
    {
        RoundController.RoundStarted -= OnRoundStarted;
        RoundController.WinnerDeclared -= OnWinnerDeclared;
        stage.Dispose();
        GameLogger.LogMessageReceived -= Note;
        Log.Received -= Note;
    }

    private BattleView Play()
    {
        RoundController.RoundStarted += OnRoundStarted;
        RoundController.WinnerDeclared += OnWinnerDeclared;
        bool isReady = false, isRefused = false;
        if (cheater is not null && job.Cheat == Cheat.ForgedGear) MsgDispatcher.RoomConnected += Forge;
        var search = stage.Add<MatchmakingManager>();
        search.GameReady += () => isReady = true;
        search.FriendRoomFailed += () => isRefused = true;
        search.OpponentLeft += EndSearch;
        search.Disconnected += EndSearch;
        search.StartFriendSearch(job.Room);
        bool hasMet = Await(() => isReady || isRefused, LongestSearch);
        MsgDispatcher.RoomConnected -= Forge;
        if (job.Cheat == Cheat.ForgedGear) return isReady && umpire is not null ? Fail("his forged bow is believed") : View();
        if (!hasMet || isRefused) return Fail(NotMet);
        MultiplayerStuff.I.StrengthIndex = job.Seed % (SettingsProvider.GetObstacleHierarchy().EditedWorlds.Count + 1);
        PendingBattleMode.Set(GameMode.MultiPlayer);
        stage.Stage.Scenes.Load(nameof(SceneId.Round));
        (trial as BadLink)?.Begin();
        if (!Await(() => isBack, LongestDuel)) return Fail($"it doesn't end: {Describe()}");
        if (MultiplayerStuff.I.ReplacedByBot && job.IsHonest) problems.Add(Left);
        return View();

        // Who has lost the other one before he knows him has stopped searching.
        void EndSearch() => isRefused |= MatchmakingManager.IsOpponentMissing;
    }

    private BattleView Fail(string problem)
    {
        problems.Add(problem);
        return View();
    }

    private BattleView View() => new(winner, turns, problems, (trial as BentLink)?.Count ?? cheater?.Count ?? 0, job.Lies > 0 ? GC.GetTotalMemory(forceFullCollection: true) : 0);

    /// <summary>As fast as it can, but for what others need time for.</summary>
    private bool Await(Func<bool> condition, double seconds)
    {
        double start = clock.Worked;
        long last = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (clock.Worked - start > seconds) return false;
            bool isOver = winner is not null, isAhead = !isOver && IsAhead;
            if (!isAhead) Thread.Sleep(Rest);
            long now = Stopwatch.GetTimestamp();
            double passed = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
            clock.Pass(passed);
            if (cheater is { StandsStill: true }) stage.Frame(0);
            else if (isAhead) stage.Frame();
            else if (!isOver) stage.Frame(passed);
            else stage.Frame(job.HasBadLink ? passed / job.Patience : LastFrames);         // the other game may still ask for something, as patiently as it waits
            last = now;
            cheater?.Act();
            if (umpire?.FindFault() is { } fault && !problems.Contains(fault)) problems.Add(fault);
        }
        return true;
    }

    /// <summary>He searches as who he is, and says that he is another one.</summary>
    private static void Forge() => ProfileManager.Profile.BowLevel = new Upgrade(UpgradeItemType.Bow).MaxLevel;

    /// <summary>It has all that it needs for the next moment. Else its time is that of the other game.</summary>
    private static bool IsAhead => RoundController.Exists && RoundController.I is { IsStarted: true, IsFinished: false } round && (round.IsMaster || ShotTimerController.I.IsTicking);

    /// <summary>A full quiver, each time with other kinds, and all worlds.</summary>
    private static void Equip(ProfileData profile)
    {
        var slots = ConfigProvider.GetQuiverParams(profile.QuiverLevel).Slots;
        var kinds = ConfigProvider.GetCloudArrowConfig().ArrowTypes.Where(static kind => kind.ArrowType != ArrowheadType.Empty).ToArray();
        foreach (var kind in kinds) profile.ArrowLevels[kind.ArrowType] = 1;
        profile.QuiverSlots =
        [
            .. kinds.GroupBy(static kind => kind.ArrowRarity).SelectMany(same => same.ToArray().TakeRandom(slots[(int)same.Key])).Select(static kind => new QuiverSlotsData(kind.ArrowType, kind.ArrowRarity)),
            .. Enumerable.Repeat(new QuiverSlotsData(ArrowheadType.Empty, QuiverSlotType.Random), slots[0]),
        ];
        profile.PlayerLevel = ConfigProvider.GetLevelExp().Count;
        profile.OpenedMaps = [.. Enum.GetValues<World>()];
    }

    /// <summary>Each thing to a level of its own.</summary>
    private static void Improve()
    {
        var gear = SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(static gear => new Upgrade(gear.Type));
        foreach (var it in gear.Concat(Upgrade.Arrows)) ProfileManager.SetUpgradeItemLevel(it.Item, Rnd.Random(1, it.MaxLevel + 1), it.Arrow);
    }

    private void OnRoundStarted()
    {
        var round = RoundController.I;
        round.FightBeh.ReplaceController(round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation), new(BotBehaviorType.Humanized, Level: 5 + job.Seed % 5, ReplacesPlayer: false));
        umpire?.Follow(round.GetArcher(MultiplayerStuff.I.OwnLocation.Side.Opposite(), 0));
        TurnController.I.TurnStarted += _ =>
        {
            if (MultiplayerStuff.I.ReplacedByBot) return;
            turns.Add(BattleStateDump.Describe());
            Note("", turns[^1], LogLevel.Log);
        };
    }

    private void OnWinnerDeclared(Archer archer) => winner = archer.Side;

    private static string Describe()
    {
        if (!RoundController.Exists) return "the round isn't there";
        if (!RoundController.I.IsStarted) return "the round hasn't begun";
        var clock = ShotTimerController.I;
        return $"master {RoundController.I.IsMaster}, turn {TurnController.I.TurnCount} of {TurnController.I.CurrentLocation.Side}, acting: {ActorsCounter.I.Names}, clock running {clock.IsRunning} ticking {clock.IsTicking}, scale {Time.Scale}, waiting {MsgQueue.I.Count}, "
            + string.Join(", ", RoundController.I.GetArchers(Side.Left).Concat(RoundController.I.GetArchers(Side.Right)).Select(static archer =>
                $"{archer.Side} health {archer.Health.Current} effects at work {archer.PostEffectActions} ready {archer.Body.IsReady} had his turn {archer.HasHadTurn}"));
    }

    private void Note(string text, string line, LogLevel level)
    {
        if (job.Log is not null) log.Add($"{TimeProvider.System.GetUtcNow():mm:ss.fff} {(ShotTimerController.Exists ? ShotTimerController.I.Elapsed : 0):0.000} {text}{line}");
        if (level is LogLevel.Error or LogLevel.Exception || IsRefusal(line)) problems.Add($"{text}{line}");
    }

    /// <summary>What an honest game tells is always possible. When the duel is decided both can be at its end at once.</summary>
    private bool IsRefusal(string line) => job.IsHonest && line.Contains("refused", StringComparison.Ordinal) && RoundController.Exists && !RoundController.I.IsEnded;

    /// <summary>It passes as fast as this process gets to work. Where others keep the machine busy the other game needs more time too, and isn't lost.</summary>
    private sealed class WorkClock(int patience) : TimeProvider
    {
        /// <summary>Seconds. On a quiet machine a frame takes less.</summary>
        private const double LongestFrame = 0.02;

        public double Worked { get; private set; }

        public void Pass(double seconds) => Worked += Math.Min(seconds, LongestFrame);

        public override long GetTimestamp() => (long)(Worked / patience * TimestampFrequency);
    }
}
