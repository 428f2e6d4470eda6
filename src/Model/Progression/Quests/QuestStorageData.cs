using System.Reflection;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Progression;

/// <summary>A quest that the player has or may get. Its class says what it counts; in a duel <c>QuestListeners</c> does.</summary>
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
    /// <summary>By the names above, which are those of <see cref="QuestType"/>: what can't be saved can't be made.</summary>
    private static readonly Dictionary<string, Type> kinds =
        typeof(QuestStorageData).GetCustomAttributes<DerivedTypeShapeAttribute>().ToDictionary(static kind => kind.Name!, static kind => kind.Type);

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

    /// <summary>A new one of each kind, as the settings describe it.</summary>
    public static List<QuestStorageData> Convert(IEnumerable<Quest> quests) => [.. quests.Select(Create)];

    public static QuestStorageData Create(Quest quest)
    {
        var made = Create(quest.Type);
        (made.Title, made.Description, made.QuestReceiptTime) = (quest.Title, quest.Description, TimeManager.UtcNow);
        made.Difficulties = [.. quest.Difficulties.Select(static difficulty => difficulty with { })];
        return made;
    }

    /// <summary>Whether the player can do it.</summary>
    public abstract bool CheckAvailability();

    /// <summary>Works out how much it asks for, once its difficulty is chosen. It stays so, however strong he grows meanwhile.</summary>
    public virtual void Setup() { }

    /// <summary>So many hits of that strength.</summary>
    protected void AskForDamage(float arrowDamage)
    {
        float hit = ConfigProvider.GetBowParams(ProfileManager.Profile.BowLevel).Damage + arrowDamage;
        Current!.ProgressBar = (int)MathF.Ceiling(hit * Current.ProgressBarMultiplier / 10) * 10;
    }

    /// <summary>On the player's level; 0 for an arrow that he doesn't have.</summary>
    protected static float GetArrowDamage(ArrowheadType arrow) =>
        ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.GetLevel(ProfileManager.GetArrowLevel(arrow))?.ArrowheadParams?.ArrowDamage ?? 0;

    private static QuestStorageData Create(QuestType type) =>
        kinds.TryGetValue($"{type}", out var kind) ? (QuestStorageData)Activator.CreateInstance(kind)! : throw new UnsupportedValueException(type);
}
