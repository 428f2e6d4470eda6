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

/// <summary>
/// A headless game client that plays online duels. A bot controls the player's archer, but everything else works as in a normal game.
/// </summary>
internal sealed class Duelist : IDisposable
{
    /// <summary>Problem reported if the players don't find each other.</summary>
    public const string NotFoundProblem = "the players didn't find each other";

    /// <summary>Problem reported if a player loses the connection during the duel and is replaced by a bot.</summary>
    public const string DisconnectedProblem = "a bot has replaced the other player";

    /// <summary>Time after which a duel counts as stuck, in seconds on the <see cref="WorkClock"/>.</summary>
    private const double MaxDuelSeconds = 240;

    /// <summary>Maximum time for the players to find each other, in seconds on the <see cref="WorkClock"/>.</summary>
    private const double MaxSearchSeconds = 120;

    /// <summary>Game time per frame once the duel has been decided, in seconds.</summary>
    private const double FinalFrameSeconds = 0.1;

    /// <summary>How long to sleep before each frame while waiting for the opponent's client, in milliseconds. Saves CPU time.</summary>
    private const int SleepMilliseconds = 1;

    private readonly HeadlessStage stage = new() { AllowsErrors = true };
    private readonly List<string> problems = [], turns = [], log = [];
    private readonly DuelJob job;
    private readonly WorkClock clock;

    /// <summary>Network link that simulates a bad connection or a modified client, or null for a normal link.</summary>
    private readonly RelayedLink? testLink;

    /// <summary>Sends forged messages. Null unless this player is the cheater.</summary>
    private readonly Cheater? cheater;

    /// <summary>Checks the opponent's turns for cheating. Null unless the opponent is the cheater.</summary>
    private readonly Umpire? umpire;

    /// <summary>Writes down what the player sees and hears. Null until the round has started, or if one of the clients isn't honest.</summary>
    private Spectator? spectator;

    private Side? winner;

    /// <summary>Whether the game has returned from the battle to the menus.</summary>
    private bool hasLeftBattle;

    private Duelist(DuelJob job)
    {
        this.job = job;
        clock = new(job.TimeoutFactor);
        GameLogger.LogMessageReceived += OnLogged;
        Log.Received += OnLogged;
        SeedRandomNumbers(turn: 1);
        HitAnimationVariants.InitCycles();
        (BattleHandover.LastLevelWorld, BattleHandover.LastLevelDistance) = (null, 0); // otherwise, duels would avoid the previous level
        stage.Stage.Renderer.HasViewer = false;

        ProfileManager.SetProfile(new());
        Equip(ProfileManager.Profile);
        if (job.IsAdvanced) RandomizeLevels();

        // A random search wouldn't match players whose equipment differs so much, but friends can always meet.
        BattleHandover.EntryState = job.IsAdvanced ? VersusEntry.SearchingFriend : VersusEntry.Searching;
        if (job is { Cheat: { } cheat, Player: 1 }) cheater = new(cheat, new(job.Seed));
        else if (job.Cheat is not null) umpire = new();

        GameScenes.Register();
        stage.Stage.Scenes.Register(nameof(SceneId.Start), () => hasLeftBattle = true);
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.MakePersistent();
        UIManager.Create();
        UITransitionEffect.Create();

        if (job.HasBadLink) testLink = new BadLink(job);
        else if (job.InvalidMessageRate > 0)
            testLink = new FuzzedLink(Connect(job.Service), job.InvalidMessageRate, 2 * job.Seed + job.Player);
        NetworkControlFactory.Clock = clock;
        NetworkControlFactory.CreateLink = () => testLink as IRealtime ?? Connect(job.Service);
    }

    /// <summary>
    /// Reads each <see cref="DuelJob"/> from a line of standard input, plays the duel and writes the <see cref="DuelResult"/> to standard
    /// output. Both are JSON. In between, an empty line shows that the first player is in the room.
    /// </summary>
    public static void PlayJobs()
    {
        while (Console.ReadLine() is { } line)
        {
            using var player = new Duelist(JsonSerializer.Deserialize<DuelJob>(line)!);
            var result = player.Play();
            if (player.job.LogFile is { } file) File.WriteAllLines(file, player.log);
            Console.WriteLine(JsonSerializer.Serialize(result));
        }
    }

    /// <summary>Creates a client that connects to a service as a new player.</summary>
    public static RealtimeClient Connect(Uri service) =>
        new(new FixedServiceFinder(service), RandomNumberGenerator.GetBytes(16), TimeProvider.System);

    public void Dispose()
    {
        RoundController.RoundStarted -= OnRoundStarted;
        RoundController.WinnerDeclared -= OnWinnerDeclared;
        spectator?.Dispose();
        stage.Dispose();
        GameLogger.LogMessageReceived -= OnLogged;
        Log.Received -= OnLogged;
    }

    /// <summary>Finds the opponent and plays the duel.</summary>
    private DuelResult Play()
    {
        RoundController.RoundStarted += OnRoundStarted;
        RoundController.WinnerDeclared += OnWinnerDeclared;
        bool isReady = false, isRefused = false;
        if (cheater is not null && job.Cheat == Cheat.ForgedGear) MsgDispatcher.RoomConnected += ForgeBow;

        var search = stage.Add<MatchmakingManager>();
        search.GameReady += () => isReady = true;
        search.FriendRoomFailed += () => isRefused = true;
        search.OpponentLeft += EndSearch;
        search.Disconnected += EndSearch;
        EnterRoom();
        bool hasMet = RunUntil(() => isReady || isRefused, MaxSearchSeconds);
        MsgDispatcher.RoomConnected -= ForgeBow;
        if (job.Cheat == Cheat.ForgedGear)
            return isReady && umpire is not null ? Fail("the opponent's forged bow was accepted") : GetResult();
        if (!hasMet || isRefused) return Fail(NotFoundProblem);

        // Everything random depends on the seed only, and not on how long the search took.
        SeedRandomNumbers(turn: 1);
        var session = MultiplayerStuff.I;
        session.SetPlayerData((byte)Side.Left, session.GetPlayerData((byte)Side.Left) with { RandomSeed = job.Seed });
        session.StrengthIndex = job.Seed % (SettingsProvider.GetObstacleHierarchy().EditedWorlds.Count + 1);
        PendingBattleMode.Set(GameMode.MultiPlayer);
        stage.Stage.Scenes.Load(nameof(SceneId.Round));
        (testLink as BadLink)?.StartDisturbing();
        if (!RunUntil(() => hasLeftBattle, MaxDuelSeconds)) return Fail($"the duel doesn't end: {Describe()}");
        if (MultiplayerStuff.I.ReplacedByBot && job.IsHonest) problems.Add(DisconnectedProblem);
        return GetResult();

        // The second player follows when the first one is in the room. PlayerPair passes on the empty line.
        void EnterRoom()
        {
            if (job.Player > 0) Console.ReadLine();
            search.StartFriendSearch(job.Room);
            if (job.Player > 0) return;
            RunUntil(() => NetworkFacade.IsInRoom || isRefused, MaxSearchSeconds);
            Console.WriteLine();
        }

        // If the opponent disappears before their data has arrived, the search is over.
        void EndSearch() => isRefused |= MatchmakingManager.IsOpponentMissing;
    }

    /// <summary>
    /// Restarts the random numbers. Called at the start of each turn, because the number of frames varies. Otherwise, bots would shoot
    /// differently each time a duel is repeated.
    /// </summary>
    private void SeedRandomNumbers(int turn) => Rnd.Seed(2 * (job.Seed + 1000 * turn) + job.Player);

    private DuelResult Fail(string problem)
    {
        problems.Add(problem);
        return GetResult();
    }

    private DuelResult GetResult() => new(
        winner,
        spectator is { HasExplanation: true },
        turns,
        problems,
        spectator?.Sights ?? [],
        InvalidMessageCount: (testLink as FuzzedLink)?.InvalidMessageCount ?? cheater?.MessageCount ?? 0,
        MemoryBytes: job.InvalidMessageRate > 0 ? GC.GetTotalMemory(forceFullCollection: true) : 0);

    /// <summary>
    /// Runs the game until a condition is true, or returns false if that takes too long. Runs as fast as possible, unless the game has to
    /// wait for the opponent's client.
    /// </summary>
    /// <param name="condition">Checked before every frame.</param>
    /// <param name="seconds">Maximum time, in seconds on the <see cref="WorkClock"/>.</param>
    private bool RunUntil(Func<bool> condition, double seconds)
    {
        double start = clock.ElapsedSeconds;
        long last = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (clock.ElapsedSeconds - start > seconds) return false;

            bool isOver = winner is not null;
            bool isAhead = !isOver && CanContinueAlone;
            if (!isAhead) Thread.Sleep(SleepMilliseconds);
            long now = Stopwatch.GetTimestamp();
            double passed = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
            clock.Advance(passed);

            // The opponent's client may still request lost messages after the duel has ended. It needs more time for that on a bad link.
            if (cheater is { StopsTime: true }) stage.Frame(0);
            else if (isAhead) stage.Frame();
            else if (!isOver) stage.Frame(passed);
            else stage.Frame(job.HasBadLink ? passed / job.TimeoutFactor : FinalFrameSeconds);

            last = now;
            cheater?.Update();
            spectator?.Update();
            if (umpire?.FindViolation() is { } fault && !problems.Contains(fault)) problems.Add(fault);
        }
        return true;
    }

    /// <summary>
    /// Claims to have a fully upgraded bow. Called once both players are in the room, because matchmaking still needs the real level.
    /// </summary>
    private static void ForgeBow() => ProfileManager.Profile.BowLevel = new Upgrade(UpgradeItemType.Bow).MaxLevel;

    /// <summary>
    /// Whether the game can run ahead of the opponent's client. Otherwise, it has to run in real time. This includes the start of the first
    /// turn, when there is no turn timer yet that keeps both clients in step.
    /// </summary>
    private static bool CanContinueAlone => RoundController.Exists
        && RoundController.I is { IsStarted: true, IsFinished: false } round
        && (round.IsMaster || ShotTimerController.I.IsTicking)
        && (TurnController.I.TurnCount > 1 || ShotTimerController.I.Elapsed > 1);

    /// <summary>Gives a profile a full quiver of random arrows, the maximum player level and access to all worlds.</summary>
    private static void Equip(ProfileData profile)
    {
        var slots = ConfigProvider.GetQuiverParams(profile.QuiverLevel).Slots;
        var kinds = ConfigProvider.GetCloudArrowConfig().ArrowTypes.Where(static kind => kind.ArrowType != ArrowheadType.Empty).ToArray();
        foreach (var kind in kinds) profile.ArrowLevels[kind.ArrowType] = 1;

        profile.QuiverSlots =
        [
            .. kinds.GroupBy(static kind => kind.ArrowRarity)
                .SelectMany(same => same.ToArray().TakeRandom(slots[(int)same.Key]))
                .Select(static kind => new QuiverSlotsData(kind.ArrowType, kind.ArrowRarity)),
            .. Enumerable.Repeat(new QuiverSlotsData(ArrowheadType.Empty, QuiverSlotType.Random), slots[0]),
        ];
        profile.PlayerLevel = ConfigProvider.GetLevelExp().Count;
        profile.OpenedMaps = [.. Enum.GetValues<World>()];
    }

    /// <summary>Sets every arrow and piece of equipment to a random level.</summary>
    private static void RandomizeLevels()
    {
        var gear = SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(static gear => new Upgrade(gear.Type));
        foreach (var upgrade in gear.Concat(Upgrade.Arrows))
            ProfileManager.SetUpgradeItemLevel(upgrade.Item, Rnd.Random(1, upgrade.MaxLevel + 1), upgrade.Arrow);
    }

    private void OnRoundStarted()
    {
        var round = RoundController.I;
        var ownArcher = round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);
        round.FightBeh.ReplaceController(ownArcher, new(BotBehaviorType.Humanized, Level: 5 + job.Seed % 5, ReplacesPlayer: false));
        if (job.IsHonest) spectator = new(sight => WriteLog($"{sight}"));
        umpire?.Watch(round.GetArcher(MultiplayerStuff.I.OwnLocation.Side.Opposite(), 0));
        TurnController.I.TurnStarted += shooter =>
        {
            if (MultiplayerStuff.I.ReplacedByBot) return;
            turns.Add(BattleStateDump.Describe());
            OnLogged("", turns[^1], LogLevel.Log);
            SeedRandomNumbers(turns.Count);

            // In a normal game, the player presses a button for this.
            if (shooter == ownArcher.Location && ownArcher.Abilities.FirstOrDefault(static ability => ability is { IsNeeded: true }) is { } needed)
                ownArcher.UseAbility(needed);
        };
    }

    private void OnWinnerDeclared(Archer archer) => winner = archer.Side;

    /// <summary>Describes the current state of the duel. This helps to find out why it is stuck.</summary>
    private static string Describe()
    {
        if (!RoundController.Exists) return "there is no round";
        if (!RoundController.I.IsStarted) return "the round hasn't started";

        var clock = ShotTimerController.I;
        var archers = RoundController.I.GetArchers(Side.Left).Concat(RoundController.I.GetArchers(Side.Right)).Select(static archer =>
            $"{archer.Side} health {archer.Health.Current} active effects {archer.PostEffectActions} ready {archer.Body.IsReady} had turn {archer.HasHadTurn}");
        return $"master {RoundController.I.IsMaster}, turn {TurnController.I.TurnCount} of {TurnController.I.CurrentLocation.Side}, "
            + $"acting: {ActorsCounter.I.Names}, clock running {clock.IsRunning} ticking {clock.IsTicking}, scale {Time.Scale}, "
            + $"waiting messages {MsgQueue.I.Count}, {string.Join(", ", archers)}";
    }

    /// <summary>Called for every log line. Writes it to the log file, if there is one, and collects problems.</summary>
    private void OnLogged(string text, string line, LogLevel level)
    {
        WriteLog($"{text}{line}");
        if (level is LogLevel.Error or LogLevel.Exception || IsRefusal(line)) problems.Add($"{text}{line}");
    }

    /// <summary>Adds a line to the log file, if there is one.</summary>
    private void WriteLog(string line)
    {
        if (job.LogFile is null) return;
        float elapsed = ShotTimerController.Exists ? ShotTimerController.I.Elapsed : 0;
        log.Add($"{TimeProvider.System.GetUtcNow():mm:ss.fff} {elapsed:0.000} {line}");
    }

    /// <summary>
    /// Whether a log line shows that an honest opponent's message was refused. This should never happen during a duel. It is normal only if
    /// both clients end the duel at the same time.
    /// </summary>
    private bool IsRefusal(string line) =>
        job.IsHonest && line.Contains("refused", StringComparison.Ordinal) && RoundController.Exists && !RoundController.I.IsEnded;

    /// <summary>
    /// Clock for network timeouts. It slows down while the machine is busy. Otherwise, a slow game could be mistaken for a lost connection.
    /// </summary>
    /// <param name="timeoutFactor">Factor by which network timeouts are extended.</param>
    private sealed class WorkClock(int timeoutFactor) : TimeProvider
    {
        /// <summary>Maximum time that a frame adds to the clock, in seconds. Frames only take longer than this on a busy machine.</summary>
        private const double MaxFrameSeconds = 0.02;

        /// <summary>Time shown by this clock, in seconds, before the timeout factor is applied.</summary>
        public double ElapsedSeconds { get; private set; }

        /// <summary>Advances the clock.</summary>
        /// <param name="seconds">Real time since the last call, in seconds.</param>
        public void Advance(double seconds) => ElapsedSeconds += Math.Min(seconds, MaxFrameSeconds);

        public override long GetTimestamp() => (long)(ElapsedSeconds / timeoutFactor * TimestampFrequency);
    }
}
