namespace Kelthorn.Tools.Economy.Files;

/// <summary>Generates the settings files for the arenas and the level map.</summary>
internal static class ArenaFiles
{
    /// <summary>World of each zone on the level map, in order. Determines the zone's colour.</summary>
    private static readonly World[] zoneWorlds =
    [
        .. Enumerable.Repeat(World.Swamp, 4),
        .. Enumerable.Repeat(World.Castle, 3),
        .. Enumerable.Repeat(World.Ice, 2),
        .. Enumerable.Repeat(World.Jungle, 3),
        .. Enumerable.Repeat(World.Vulcan, 2),
        World.Castle, World.Ice, World.Jungle,
    ];

    public static IEnumerable<(string, object)> All() =>
    [
        .. Arena.All.Select(a => ($"Meta/ArenaRewards/{a.Number}", CreateArena(a.World, $"{a.Number}", a))),
        ("Meta/OtherArena/0", CreateArena(World.Training, "Training")),
        ("Meta/OtherArena/-1", CreateArena(
            World.Training, "TwoPlayers", secondPlayerItems: ["BowStick", "HatRobinhood", "NoGlasses", "NoBeard", "StickerStar"])),
        .. zoneWorlds.Select((world, i) => ($"Meta/LevelZones/{i + 1}", (object)new { _Color = Color(world), _NumOfLevels = PlayerLevels.LevelsPerZone })),
        ("Meta/LevelProgressSettings", new { Levels = Enumerable.Range(1, PlayerLevels.Count).Select(Level) }),
    ];

    private static string Color(World world) => world switch
    {
        World.Castle => "#D27475",
        World.Ice => "#9CC9EA",
        World.Swamp => "#387F79",
        World.Vulcan => "#C85263",
        World.Jungle => "#74B45A",
        _ => "#C9A478",
    };

    /// <summary>Creates the settings of an arena.</summary>
    /// <param name="world">World where the duels take place.</param>
    /// <param name="name">Suffix of the arena's icon name and text key.</param>
    /// <param name="arena">Arena that defines the rewards and the entry price, or null if duels have neither.</param>
    /// <param name="secondPlayerItems">
    /// Bow, hat, glasses, beard and sticker of the second player. Only for duels between two players on the same computer.
    /// </param>
    private static object CreateArena(World world, string name, Arena? arena = null, string[]? secondPlayerItems = null)
    {
        int? Look(int index) => secondPlayerItems == null ? null : CustomizationItem.Of(secondPlayerItems[index]).Number;
        return new
        {
            _CoinsReward = arena?.CoinsPerWin ?? 0,
            _ExtraRewardsButtonWinRewardPercentage = Adverts.WinFraction,
            _ExtraRewardsButtonLoseRewardPercentage = Adverts.LossFraction,
            _GemsReward = arena == null ? 0 : Arena.GemsPerWin,
            _ExpWinReward = arena?.ExpWin ?? 0,
            _ExpLoseReward = arena?.ExpLose ?? 0,
            _CoinsEntry = arena?.EntryPrice ?? 0,
            _RecommendedStrength = arena?.Strength.From ?? 0,
            _battlePassExpReward = arena == null ? 0 : Arena.PassExpPerWin,
            _World = world,
            _IconSprite = $"Arenas/{name}",
            _ArenaName = $"arenaName_{name}",
            bowType = Look(0),
            hatType = Look(1),
            glassesType = Look(2),
            beardType = Look(3),
            stickerType = Look(4),
        };
    }

    private static object Level(int level)
    {
        var (kind, name) = PlayerLevels.Reward(level);
        return new { Id = level, RewardType = kind, RewardName = name, RewardSpriteScale = 1 };
    }
}
