using System.Reflection;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Morvek.Common;
using PolyType;

namespace Kelthorn.Progression;

/// <summary>Base class for quests, with one subclass per quest type. <c>QuestListeners</c> tracks quest progress during a duel.</summary>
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
    /// <summary>
    /// Quest classes, keyed by quest type name. Read from the serialisation attributes, so any quest that can be created can also be saved.
    /// </summary>
    private static readonly Dictionary<string, Type> questClasses =
        typeof(QuestStorageData).GetCustomAttributes<DerivedTypeShapeAttribute>().ToDictionary(static kind => kind.Name!, static kind => kind.Type);

    [PropertyShape] private QuestDifficulty _cachedDifficulty;
    [PropertyShape] private QuestProgress? _current;

    /// <summary>Quest targets, one per <see cref="QuestDifficulty"/>.</summary>
    public QuestProgress[] Difficulties { get; set; } = [];

    /// <summary>Localisation key of the title.</summary>
    public string Title { get; set; } = "";

    /// <summary>Localisation key of the description.</summary>
    public string Description { get; set; } = "";

    /// <summary>When the quest was created, in UTC.</summary>
    public DateTime QuestReceiptTime { get; set; }

    // The next four values are saved with the quest, but currently unused.
    public int Index { get; set; }

    public bool Refreshed { get; set; }

    public int RefreshedIndex { get; set; }

    public int CurRewardIndex { get; set; }

    [PropertyShape(Ignore = true)] public QuestType Type { get; } = type;

    public QuestDifficulty Difficulty => _cachedDifficulty;

    /// <summary>Target for the selected difficulty, or null until the quest is assigned to a slot.</summary>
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

    /// <summary>Creates a new quest from each of the given quest settings.</summary>
    public static List<QuestStorageData> Convert(IEnumerable<Quest> quests) => [.. quests.Select(Create)];

    public static QuestStorageData Create(Quest quest)
    {
        var created = Create(quest.Type);
        created.Title = quest.Title;
        created.Description = quest.Description;
        created.QuestReceiptTime = TimeManager.UtcNow;
        created.Difficulties = [.. quest.Difficulties.Select(static difficulty => difficulty with { })];
        return created;
    }

    /// <summary>Whether this type of quest can currently be offered to the player.</summary>
    public abstract bool CheckAvailability();

    /// <summary>
    /// Calculates the quest's target if it depends on the player's equipment. Called when the quest is assigned to a slot, so later
    /// upgrades don't change the target.
    /// </summary>
    public virtual void Setup() { }

    /// <summary>
    /// Sets the target to the damage of <see cref="QuestProgress.ProgressBarMultiplier"/> hits, rounded up to a multiple of 10.
    /// </summary>
    /// <param name="arrowDamage">Arrow damage, excluding bow damage.</param>
    protected void SetDamageTarget(float arrowDamage)
    {
        float hit = ConfigProvider.GetBowParams(ProfileManager.Profile.BowLevel).Damage + arrowDamage;
        Current!.ProgressBar = (int)MathF.Ceiling(hit * Current.ProgressBarMultiplier / 10) * 10;
    }

    /// <summary>Returns an arrow's damage at its current upgrade level, or 0 if the player doesn't own the arrow.</summary>
    protected static float GetArrowDamage(ArrowheadType arrow) =>
        ConfigProvider.GetCloudArrowConfig().GetArrowType(arrow)?.GetLevel(ProfileManager.GetArrowLevel(arrow))?.ArrowheadParams?.ArrowDamage ?? 0;

    private static QuestStorageData Create(QuestType type) =>
        questClasses.TryGetValue($"{type}", out var kind) ? (QuestStorageData)Activator.CreateInstance(kind)! : throw new UnsupportedValueException(type);
}
