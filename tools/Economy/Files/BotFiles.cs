namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings for bots, including their matchmaking, appearance and aim.</summary>
internal static class BotFiles
{
    public static IEnumerable<(string, object)> All() =>
    [
        ("MatchMakingSettings", MatchmakingSettings()),
        ("BotGeneratorSettings", Appearance()),
        ("Round/BlockListSettings", new { _NickComplaintsThreshold = 3, _FlagComplaintsThreshold = 3 }),
        .. Aiming(),
        .. timings.SelectMany(Speed),
        .. Enumerable.Range(1, BotSkill.DifficultyCount).SelectMany(d => Skill(new(d))),
    ];

    private static object Pair(float first, float second) => new { First = first, Second = second };
    private static object Point(float x, float y) => new { X = x, Y = y };

    private static object MatchmakingSettings() => new
    {
        _startEloPoints = Matchmaking.FirstRatings,
        _searchPlayerTimout = Point(6, 10),
        _firstBattlesTimeout = Point(1, 2),
        _eloFreeBattles = Matchmaking.FirstBattleCount,
        _firstBattlesBotLevels = Matchmaking.FirstBotDifficulties,
        _rangesElo = Matchmaking.Brackets.Select(b => new { ELO = b.Rating, BotLevels = b.Bots }),
        _strengthData = Arena.All.Select(a => new
        {
            StrengthRange = Point(a.Strength.From, a.Strength.To),
            AdditionalRange = Point(a.Strength.From, a.Strength.To),
        }),
    };

    /// <summary>
    /// Weights for choosing the rarity and number of a bot's customisation items at random. Applies to bots that face players up to level
    /// <see cref="MaxLevel"/>.
    /// </summary>
    private sealed record ItemWeights(int MaxLevel, int Common, int Rare, int Epic, int Legendary, int NoItems, int TwoItems);

    private static readonly ItemWeights[] itemWeights =
    [
        new(5, 90, 10, 0, 0, 60, 8),
        new(15, 65, 30, 5, 0, 35, 24),
        new(30, 45, 38, 15, 2, 20, 36),
        new(50, 30, 40, 24, 6, 10, 44),
        new(99, 20, 38, 30, 12, 5, 52),
    ];

    private static object Appearance()
    {
        var chatRates = itemWeights.Select(b => new
        {
            b.MaxLevel,
            b.Common,
            b.Rare,
            b.Epic,
            b.Legendary,
            ItemsChance = new[] { b.NoItems, 30, b.TwoItems, b.TwoItems / 2 },
        });
        return new
        {
            HatRates = itemWeights.Select(b => new
            {
                b.MaxLevel,
                b.Common,
                b.Rare,
                b.Epic,
                b.Legendary,
                ZeroThings = b.NoItems,
                OneThing = 40,
                TwoThings = b.TwoItems,
                ThreeThings = b.TwoItems / 4,
            }),
            BowRates = itemWeights.Select(b => new { b.MaxLevel, None = 2 * b.NoItems, b.Common, b.Rare, b.Epic, b.Legendary }),
            _EmojiRates = chatRates,
            _PhraseRates = chatRates,
        };
    }

    private static IEnumerable<(string, object)> Aiming() =>
    [
        ("AI/BotSettings", new
        {
            MaxDuration = 1.5f,
            TimeStep = 0.3f,
            DistanceStatic = 16,
            DistanceDynamic = 16,
            ArcLimit = 0.2f,
            ChangeIndexDispertionArrowICE = -4,
            ChangeIndexDispertionArrowTESLA = -3,
            ChanceInverseDispertion = 0.5f,
            SensAnimCurveFreez = 0.3f,
            MinStartAim = 0.5f,
            MaxStartAim = 0.65f,
            MinAimValue = BotSkill.MinAim,
            MaxAimValue = BotSkill.MaxAim,
            AvailableWindsLeft = new[] { 0, 1, 2, 3, 4, 5, -1, -2 },
            DirectExclWindsLeft = new[] { -3, -4, -5 },
            ArcExclWindsLeft = new[] { -3, -4, -5 },
            AvailableWindsRight = new[] { -1, -2, -3, -4, -5, 0, 1, 2 },
            DirectExclWindsRight = new[] { 3, 4, 5 },
            ArcExclWindsRight = new[] { 3, 4, 5 },
            UpwindArrows = new[] { ArrowheadType.Bomb, ArrowheadType.Arc },
            DownwindArrows = new[] { ArrowheadType.Sword },
        }),
        ("AI/BotDifficulties", new { DifficultiesAmount = BotSkill.DifficultyCount }),
        ("AI/AimPoints/Points", new { Points = AimPoints() }),
        ("AI/FreezeCurves/Curves", new { Curves = FreezeCurves() }),
        ("AI/FreezeAimDurationRatio", new { Pair = Pair(0.7f, 1) }),
        ("AI/TeslaPostEffectAimTiming", new { Pair = Pair(1, 1.6f) }),
    ];

    /// <summary>
    /// Returns the arrow's position at full draw, in world units, for evenly spaced aims from straight down to straight up.
    /// </summary>
    private static IEnumerable<object> AimPoints()
    {
        const int steps = 60;                               // with fewer points, all bots would shoot at one of two angles
        return Enumerable.Range(0, steps + 1).Select(i => Look.Aiming.GetArrowStart(i / (float)steps) * Look.Wispling.WorldHeadHeight / 100)
            .Select(at => Point(MathF.Round(at.X, 3), MathF.Round(at.Y, 3)));
    }

    /// <summary>
    /// Bot timings for each speed level, in seconds. Switching arrows takes between <c>Change</c> and twice that time. All timings are
    /// short, so the player doesn't wait long for the bot's turn.
    /// </summary>
    private static readonly (string Name, (float Min, float Max) Aim, float Change, (float Min, float Max) Start)[] timings =
    [
        ("Tutor", (2, 3), 0.8f, (0.4f, 0.9f)), ("Fast", (1.3f, 2), 0.4f, (0.3f, 0.6f)), ("Medium", (1.5f, 2.3f), 0.7f, (0.3f, 0.7f)),
        ("Slow", (2, 3), 1, (0.4f, 0.9f)),
    ];

    private static IEnumerable<(string, object)> Speed((string Name, (float Min, float Max) Aim, float Change, (float Min, float Max) Start) speed) =>
    [
        ($"AI/AimTimings/{speed.Name}", new { Pair = Pair(speed.Aim.Min, speed.Aim.Max) }),
        ($"AI/ChangeArrowDelays/{speed.Name}", new { Pair = Pair(speed.Change, 2 * speed.Change) }),
        ($"AI/StartAimingDelays/{speed.Name}", new { Pair = Pair(speed.Start.Min, speed.Start.Max) }),
        ($"AI/AimCurves/{speed.Name}", new { Curves = AimCurves(speed.Name == "Fast" ? 0.7f : 1) }),
    ];

    /// <summary>
    /// Paths for a bot's aim wobble. Each point has a time, from 0 to 1, and the aiming error at that time, in degrees. The aim starts too
    /// high or too low, is corrected once or twice and is steady at the end.
    /// </summary>
    private static readonly (float Time, float Error)[][] aimPaths =
    [
        [(0.1f, 7), (0.2f, 5.5f), (0.32f, -2.5f), (0.46f, -2.2f), (0.58f, 1.2f), (0.72f, 0.7f), (0.84f, 0)],
        [(0.1f, -6), (0.22f, -5), (0.34f, -1), (0.44f, -1.4f), (0.56f, 2), (0.66f, 1.6f), (0.8f, -0.3f)],
        [(0.12f, 3), (0.24f, 4.5f), (0.36f, 4), (0.48f, 0.4f), (0.6f, -1.2f), (0.7f, -0.9f), (0.82f, 0.2f)],
        [(0.1f, -2), (0.2f, -4), (0.3f, 1.5f), (0.4f, 2.4f), (0.5f, 2), (0.64f, -0.6f), (0.78f, -0.3f)],
        [(0.1f, 5), (0.18f, 1), (0.28f, -3.5f), (0.4f, -3), (0.52f, -0.4f), (0.66f, 0.9f), (0.8f, 0.2f)],
        [(0.12f, -4), (0.26f, -1.5f), (0.4f, -1.8f), (0.5f, 0.8f), (0.62f, 0.5f), (0.74f, -0.8f), (0.86f, 0)],
    ];

    /// <summary>Returns the curves for a bot's aim wobble.</summary>
    /// <param name="unsteadiness">Multiplier for the aiming errors. Lower values make the aim steadier.</param>
    private static IEnumerable<float[][]> AimCurves(float unsteadiness) =>
        aimPaths.Select(path => (float[][])[[0, 0], .. path.Select(point => CurvePoint(point.Time, point.Error * unsteadiness / 180, point.Time)), [1, 0]]);

    /// <summary>Returns the aim wobble curves for frozen bots, which tremble the whole time they aim.</summary>
    private static IEnumerable<float[][]> FreezeCurves() => Enumerable.Range(0, 4).Select(Tremor);

    private static float[][] Tremor(int seed)
    {
        return [[0, 0], .. Enumerable.Range(1, 18).Select(Shake), [1, 0]];

        float[] Shake(int i)
        {
            int direction = i % 2 == 0 ? 1 : -1;
            int strength = 1 + (i * (seed + 3) + seed) % 5;
            return CurvePoint(i / 20f, direction * strength * 0.4f / 180, 0.3f);
        }
    }

    /// <summary>
    /// Returns a wobble curve point that holds the aim off target by the given error. Every frame, the game adds the curve's value to the
    /// aim and then corrects a fraction of the total error.
    /// </summary>
    /// <param name="time">Time of the point, from 0 to 1.</param>
    /// <param name="error">Aiming error at that time, as a fraction of 180 degrees.</param>
    /// <param name="correction">
    /// Fraction of the error that the game corrects every frame. Equal to <paramref name="time"/>, except for frozen bots, where it is
    /// constant.
    /// </param>
    private static float[] CurvePoint(float time, float error, float correction) => [time, MathF.Round(error * correction / (1 - correction), 4)];

    /// <summary>Returns the paths and contents of the settings files for one bot difficulty level.</summary>
    private static IEnumerable<(string, object)> Skill(BotSkill skill)
    {
        int d = skill.Difficulty;
        var (legs, body, head) = skill.PartChances;
        float ByDifficulty(float first, float step) => MathF.Round(first + step * (d - 1), 2);

        // Chances of fast and slow aiming. Decimals make all three chances add up to exactly 1.
        decimal fast = 0.1m + 0.04m * (d - 1);
        decimal slow = 0.5m - 0.04m * (d - 1);
        return
        [
            ($"AI/Dispersions/{d}", Rows(skill.Errors)),
            ($"AI/ArcDispersions/{d}", Rows(skill.Errors, 0.7f)),
            ($"AI/IncreaseAccuracy/{d}", Rows(skill.ImprovementChances)),
            ($"AI/AimSpeedChances/{d}", Chances(("Fast", fast), ("Medium", 1 - fast - slow), ("Slow", slow))),
            ($"AI/PartChances/{d}", Chances(("Legs", (decimal)legs), ("Body", (decimal)body), ("Head", (decimal)head))),
            ($"AI/HeadForcedShotSettings/{d}", new
            {
                Pair = new { skill.HeadshotInterval.First, skill.HeadshotInterval.Second },
                Enabled = skill.HasDeliberateHeadshots,
            }),
            ($"AI/RandomDispersionChances/{d}", new { Chance = skill.RandomRangeChance }),
            ($"AI/RepeatPartChances/{d}", new { Chance = skill.RepeatPartChance }),
            ($"AI/RandomArrowChances/{d}", new { Chance = ByDifficulty(0.6f, -0.05f) }),
            ($"AI/WindArrowsChances/{d}", new { Chance = ByDifficulty(0.2f, 0.07f) }),
            ($"AI/PostEffectArrowsChances/{d}", new { Chance = ByDifficulty(0.2f, 0.04f) }),
            ($"AI/IgnoreWindChances/{d}", new { Chance = Math.Max(0, ByDifficulty(0.3f, -0.05f)) }),
            ($"AI/ArcShotChances/{d}", new { Pair = Pair(0.15f, 0.6f) }),
        ];
    }

    private static object Rows((float First, float Second)[] rows, float factor = 1) => new
    {
        dispersions = rows.Select((r, i) => new { Index = i, Value = Pair(MathF.Round(r.First * factor, 2), MathF.Round(r.Second * factor, 2)) }),
    };

    private static object Chances(params (string Name, decimal Value)[] all) => new { chances = all.Select(c => new { c.Name, c.Value }) };
}
