/*
 * Turns the balance numbers of the economy tool into pairs of a config path and an object with its
 * content, without writing to disk itself. All is the only entry point and runs through the
 * equipment levels, the arrow kinds and the worlds. An arrow passes from Type to Level, which adds
 * its wind factors and the parameters of its kind, while Round puts together the practice and test
 * rounds. Property names of the anonymous objects are part of the output, so renaming one, or a
 * constant that lends its name, changes the config. Many nested lists are lazy queries, computed
 * only when the content is read.
 */
using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the config files for duels, which contain values such as damage and health.</summary>
internal static class BattleFiles
{
    /// <summary>Arrow amount that means an unlimited supply.</summary>
    private const int Unlimited = -1;

    /// <summary>
    /// Both ends are included. Arrows, upgrade costs and equipment share this list, so a higher
    /// Tuning.MaxLevel extends them together, and their formulas must accept each level in it.
    /// Player levels have their own count.
    /// </summary>
    private static readonly int[] levels = [.. Enumerable.Range(1, Tuning.MaxLevel)];

    /// <summary>
    /// Spread entries run during the call, but a query inside a content object runs later, so an
    /// error in an arrow formula can surface only when that content is read. In the quiver file,
    /// Slots begins with Random and Capacity doesn't, so Capacity entry 0 belongs with Slots entry
    /// 1.
    /// </summary>
    public static IEnumerable<(string, object)> All() =>
    [
        ("CloudConfig/Imported/Arrowheads", new { ArrowTypes = ArrowKinds.All.Select(Type) }),
        ("CloudConfig/Imported/Upgrades", new { Rarities = UpgradeCosts.Rarities.Select(CostsOf) }),
        .. levels.SelectMany(EquipmentFiles),
        ("Quiver/1", new { Slots = Quiver.Kinds.Prepend(QuiverSlotType.Random).Select(Quiver.Slots), Capacity = Quiver.Kinds.Select(Quiver.Capacity) }),
        ("Other/DmgFactors", BodyPartDamage.Parts.Select(p => new { Part = p, Factor = BodyPartDamage.Factor(p) })),
        ("Meta/LevelExp", Enumerable.Range(1, PlayerLevels.Count).Select(PlayerLevels.Exp)),
        ("BonusParams/DealDamageToEnemy", new { DamageFactor = 0.08f, Duration = 2 }),
        ("BonusParams/Heal", new { HealFactor = 0.08f, Duration = 2 }),
        ("BonusParams/CreateHealthHeart", new
        {
            Factor = 0.15f,
            Duration = new { First = 2, Second = 4 },
        }),
        ("RoundConfigs/Tutorial/TutorialBattleStep1", Round(StartingInventory.Arrows)),
        ("RoundConfigs/Training/TrainingArena", Round(ArrowKinds.Heads, "Workbench")),
        .. Enum.GetValues<World>().Select(TestRound),
    ];

    /// <summary>
    /// Creates the config file of a test round for developers, with all arrows, changing wind and some of the world's obstacles.
    /// </summary>
    private static (string, object) TestRound(World world)
    {
        // Training, and any world added later without its own case, falls back to the workbench,
        // so each World value still gets a test round.
        string layout = world switch
        {
            World.Swamp => "SwampFeast",
            World.Vulcan => "VulcanRocks",
            World.Castle => "CastleCrates",
            World.Ice => "IceBoth",
            World.Jungle => "JungleBoth",
            _ => "Workbench",
        };
        // A maximum of 5 also switches the wind on in Round. Ice, for example, gets the path
        // ending in "Ice" and two obstacle entries, Birds and IceBoth. The enum name is part of
        // the path, so renaming a world moves its file.
        return ($"RoundConfigs/ObstacleTestScene/{world}", Round(world, maxWind: 5, ArrowKinds.Heads, "Birds", layout));
    }

    /// <summary>
    /// Coins and cards are looked up with the same level that is stored beside them, so an entry
    /// can be read without relying on its position in the list.
    /// </summary>
    private static object CostsOf(RarityType rarity) => new
    {
        Rarity = rarity,
        Levels = levels.Select(l => new
        {
            CoinsCost = UpgradeCosts.Coins(rarity, l),
            CorrespondingResourceCost = UpgradeCosts.Cards(rarity, l),
            Level = l,
        }),
    };

    /// <summary>Returns the config files for the heart, shield, bow and flag at the given level.</summary>
    private static IEnumerable<(string, object)> EquipmentFiles(int level) =>
    [
        ($"CharParams/{level}", new { Health = Tuning.Health.At(level), Strength = Strength.Heart.At(level) }),
        ($"Shield/{level}", new { ShieldValue = Tuning.Shield.At(level), Strength = Strength.Shield.At(level) }),
        ($"Bow/{level}", new
        {
            Force = ArrowFlight.Speed,
            Accur = 0,
            Aim = 3 + (level - 1) / 2,
            Damage = Tuning.Bow.At(level),
            Strength = Strength.Bow.At(level),
        }),
        ($"Flag/{level}", new { ExpBonus = PlayerLevels.FlagBonus(level) }),
    ];

    /// <summary>Creates the config of a round against the training dummy, without wind.</summary>
    /// <param name="arrows">Types of the player's arrows. All of them are in unlimited supply.</param>
    /// <param name="layouts">Names of the obstacle layouts to combine.</param>
    private static object Round(ArrowheadType[] arrows, params string[] layouts) => Round(World.Training, maxWind: 0, arrows, layouts);

    /// <summary>
    /// Chance and IsEnabled both follow from maxWind, so they can't contradict each other: 0 gives
    /// chance 0 and disabled, 5 gives a range of 0 to 5, chance 1 and enabled. Without layouts, as
    /// in the tutorial, the obstacle list is empty.
    /// </summary>
    private static object Round(World world, int maxWind, ArrowheadType[] arrows, params string[] layouts) => new
    {
        Back = world,
        ArrowFlight.Gravity,
        Dist = 20,
        BotLevel = 1,
        Wind = new { Min = 0, Max = maxWind, Chance = maxWind > 0 ? 1 : 0, IsEnabled = maxWind > 0 },
        Obstacles = layouts.Select(name => new { Name = name }),
        Left = new[] { Player("Player", arrows) },
        Right = new[] { Player("Dummy", [ArrowheadType.Empty]) },
    };

    /// <summary>Creates the config of an archer with level 1 equipment.</summary>
    private static object Player(string name, ArrowheadType[] arrows) => new
    {
        Hat = "NoHat",
        Name = name,
        HeartLevel = 1,
        BowLevel = 1,
        ShieldLevel = 1,
        Arrowheads = arrows.Select(a => new { Type = a, Level = 1, Amount = Unlimited }),
    };

    /// <summary>
    /// Analytics names derive from the enum name: Fire gives "FireArrowResourcesCollected" and
    /// "fi". A new arrow type therefore needs a name of at least two letters whose first two differ
    /// from those of the others, or their ids coincide. ShiftDamage comes first even for types
    /// without further stats.
    /// </summary>
    private static object Type(ArrowKind kind) => new
    {
        ArrowType = kind.Head,
        ArrowRarity = kind.Slot,
        AnalyticsResourceEventName = $"{kind.Head}ArrowResourcesCollected",
        AnalyticsArrowId = kind.Head.ToString()[..2].ToLowerInvariant(),
        UpgradeResource = kind.Card,
        StatUpgradeSettingsNames = Stats(kind.Head).Prepend("ShiftDamage"),
        ArrowLevels = levels.Select(l => Level(kind, l)),
    };

    /// <summary>
    /// The type is stored as a number here, but as the enum value in the enclosing entry, so
    /// reordering the enum changes this field. Bomb and Acid both break and get the longer wait,
    /// Tesla only waits longer, and Laser and Cluster only break.
    /// </summary>
    private static object Level(ArrowKind kind, int level) => new
    {
        ArrowType = (int)kind.Head,
        Level = level,
        // These arrows break when they hit something instead of bouncing off.
        IsDestroyable = kind.Head is ArrowheadType.Laser or ArrowheadType.Bomb or ArrowheadType.Acid or ArrowheadType.Cluster,
        IsIgnoreParts = false,
        ThrustBehavior = kind.Head is ArrowheadType.Fire or ArrowheadType.Sword ? "Always" : "ByLogic",
        MinThrustLength = 0.2f,
        WaitTime = kind.Head is ArrowheadType.Tesla or ArrowheadType.Bomb or ArrowheadType.Acid ? 1.2f : 0.8f,
        ArrowheadParams = new
        {
            ArrowDamage = kind.Damage(level),
            Strength = Strength.Of(kind, level),
            AeroShift = WindResistance(kind, level),
            Other = SpecialParameters(kind, level),
        },
    };

    /// <summary>Returns the config that reduces the effect of headwind and tailwind on an arrow.</summary>
    private static object WindResistance(ArrowKind kind, int level)
    {
        // Each pair is headwind first, then tailwind. The Cluster case has two floats and so gives
        // the whole switch its type, to which the integer zeros convert. BotFiles names Bomb and
        // Arc as upwind arrows and Sword as downwind, matching these cases.
        var (headwind, tailwind) = kind.Head switch
        {
            ArrowheadType.Bomb or ArrowheadType.Arc => (0.5f, 0),
            ArrowheadType.Sword => (0, 0.5f),
            ArrowheadType.Cluster => (Value(kind, "WindFactor", level), Value(kind, "WindFactor", level)),
            _ => (0, 0),
        };
        // WindFactor takes the headwind value and DirectWindFactor the tailwind value, so a Bomb
        // gets 0.5 and 0, and a Sword 0 and 0.5.
        return new { FlyFactor = 0, WindFactor = headwind, DirectWindFactor = tailwind, AngleWindFactor = new { }, AngleDirectWindFactor = new { } };
    }

    /// <summary>Returns the names of the stats that the upgrade page shows for an arrow type, in addition to its damage.</summary>
    private static string[] Stats(ArrowheadType head) => head switch
    {
        ArrowheadType.Fire => ["FireSpreads"],
        ArrowheadType.Cluster => ["WindFactor"],
        ArrowheadType.Ice => ["IceSpreads", "Turns"],
        ArrowheadType.Bomb => ["BombRadius"],
        ArrowheadType.Tesla => ["TeslaDistance", "Turns"],
        ArrowheadType.Arc => ["ArcDamage"],
        ArrowheadType.Laser => ["LaserRadius"],
        ArrowheadType.Shard => ["Shards", "ShardDamage"],
        ArrowheadType.Acid => ["Acid"],
        _ => [],
    };

    /// <summary>
    /// Midpoints round to the even digit, so 0.125 becomes 0.12, and a value such as 0.004 becomes
    /// 0.
    /// </summary>
    private static float Value(ArrowKind kind, string name, int level) => MathF.Round(kind[name, level], 2);

    /// <summary>Returns the config parameters that are specific to the given arrow type.</summary>
    private static object SpecialParameters(ArrowKind kind, int level)
    {
        // This local function hides the method of the same name, so the call needs the class name
        // to reach the version with three parameters.
        float Value(string name) => BattleFiles.Value(kind, name, level);
        int Count(string name) => kind.Count(name, level);

        // The cases have different anonymous types, which works because the return type is object.
        // Names passed to Value and Count are keys of the arrow kind and can differ from the
        // output, as Ratio and Loss do. DamageInc and PostEffectDamage are rounded twice: 3.496
        // becomes 3.5, then 4. Sword has no case and gets an empty object, as its wind factor is
        // set in WindResistance.
        return kind.Head switch
        {
            ArrowheadType.Empty => new { IsSubArrow = false },
            ArrowheadType.Fire => new { Spreads = Count("Spreads"), PostDur = Count("PostDur"), PostDamageRate = Value("PostDamageRate") },
            ArrowheadType.Cluster => new { SubArrows = Count("SubArrows") },
            ArrowheadType.Bomb => new { Radius = Value("Radius"), DamageRate = Value("DamageRate") },
            ArrowheadType.Ice => new
            {
                Dispersion = 0.025f,
                MinSpeed = 0.03f,
                MaxSpeed = 0.07f,
                MinTime = 0.3f,
                MaxTime = 0.8f,
                Spreads = Count("Spreads"),
                PostDur = Count("PostDur"),
            },
            ArrowheadType.Tesla => new { Distance = Value("Distance"), PostDur = Count("PostDur"), MinTime = 1.5f, MaxTime = 3 },
            ArrowheadType.Arc => new { DamageInc = MathF.Round(Value("DamageInc")) },
            ArrowheadType.Laser => new { Radius = Value("Radius"), MinPushForce = 200, MaxPushForce = 400 },
            ArrowheadType.Shard => new { Shards = Count("Shards"), ShardPath = 0.25f, DmgMultiply = Value("DmgMultiply"), Angle = 0 },
            ArrowheadType.Acid => new
            {
                AcidClotFlightDuration = 2,
                AcidClotsCount = Count("AcidClotsCount"),
                AcidClotArcherDamage = 2,
                ForceFactor = 0.35f,
                PostEffectDuration = Count("PostEffectDuration"),
                PostEffectDamage = MathF.Round(Value("PostEffectDamage")),
            },
            ArrowheadType.Vampire => new { HealthRecoveryOrLossRatio = Value("Ratio"), VampirismAllowedTargetTypes = new[] { "Archer" } },
            ArrowheadType.Ghost => new
            {
                DamageReductionFactor = Value("Loss"),
                PassThroughTargetTypes = new[] { "HighFlyingBird", "Pelican", "Fireball", "FatFly", "SimpleFly", "IceWall", "Drone", "ArcherShield" },
            },
            _ => new { },
        };
    }
}
