using PolyType;

namespace Kelthorn.Progression;

/// <summary>A quest that the player has or may get. Its class says what it counts.</summary>
[DerivedTypeShape(typeof(HeadshotsQuest), Name = "Headshots")]
[DerivedTypeShape(typeof(AnyDamageQuest), Name = "AnyDamage")]
[DerivedTypeShape(typeof(EmptyDamageQuest), Name = "EmptyDamage")]
[DerivedTypeShape(typeof(ClusterDamageQuest), Name = "ClusterDamage")]
[DerivedTypeShape(typeof(LaserDamageQuest), Name = "LaserDamage")]
[DerivedTypeShape(typeof(SwordDamageQuest), Name = "SwordDamage")]
[DerivedTypeShape(typeof(ShardDamageQuest), Name = "ShardDamage")]
[DerivedTypeShape(typeof(FireDamageQuest), Name = "FireDamage")]
[DerivedTypeShape(typeof(IceDamageQuest), Name = "IceDamage")]
[DerivedTypeShape(typeof(TeslaDamageQuest), Name = "TeslaDamage")]
[DerivedTypeShape(typeof(BombDamageQuest), Name = "BombDamage")]
[DerivedTypeShape(typeof(ArcDamageQuest), Name = "ArcDamage")]
[DerivedTypeShape(typeof(EmptyShotQuest), Name = "EmptyShot")]
[DerivedTypeShape(typeof(ClusterShotQuest), Name = "ClusterShot")]
[DerivedTypeShape(typeof(LaserShotQuest), Name = "LaserShot")]
[DerivedTypeShape(typeof(SwordShotQuest), Name = "SwordShot")]
[DerivedTypeShape(typeof(ShardShotQuest), Name = "ShardShot")]
[DerivedTypeShape(typeof(FireShotQuest), Name = "FireShot")]
[DerivedTypeShape(typeof(IceShotQuest), Name = "IceShot")]
[DerivedTypeShape(typeof(TeslaShotQuest), Name = "TeslaShot")]
[DerivedTypeShape(typeof(BombShotQuest), Name = "BombShot")]
[DerivedTypeShape(typeof(ArcShotQuest), Name = "ArcShot")]
[DerivedTypeShape(typeof(WatchAds), Name = "WatchAds")]
public abstract class QuestStorageData(QuestType type)
{
    [PropertyShape] private QuestDifficulty _cachedDifficulty;
    [PropertyShape] private QuestProgress? _current;

    /// <summary>What the quest asks for, by <see cref="QuestDifficulty"/>.</summary>
    public QuestProgress[] Difficulties { get; set; } = [];

    /// <summary>Keys of texts, as <see cref="Description"/>.</summary>
    public string Title { get; set; } = "";

    public string Description { get; set; } = "";

    public DateTime QuestReceiptTime { get; set; }

    public int Index { get; set; }

    public bool Refreshed { get; set; }

    public int RefreshedIndex { get; set; }

    public int CurRewardIndex { get; set; }

    [PropertyShape(Ignore = true)] public QuestType Type { get; } = type;

    public QuestDifficulty Difficulty => _cachedDifficulty;

    /// <summary>The difficulty that was chosen for it.</summary>
    [PropertyShape(Ignore = true)]
    public QuestProgress? Current
    {
        get => _current;
        set
        {
            _current = value;
            if (value is not null) _cachedDifficulty = value.Difficulty;
        }
    }
}
