using Kelthorn.Arrows;

namespace Kelthorn.Progression;

// One class for each type of quest. The attributes of QuestStorageData define their names in saves.

public sealed class HeadshotsQuest() : QuestStorageData(QuestType.Headshots)
{
    public override bool CheckAvailability() => true;
}

public sealed class AnyDamageQuest() : QuestStorageData(QuestType.AnyDamage)
{
    public override bool CheckAvailability() => true;

    /// <summary>Sets the target damage, based on the player's strongest arrow.</summary>
    public override void Setup() => SetDamageTarget(Enum.GetValues<ArrowheadType>().Max(GetArrowDamage));
}

public sealed class EmptyDamageQuest() : ArrowDamageQuest(QuestType.EmptyDamage, ArrowheadType.Empty);

public sealed class ClusterDamageQuest() : ArrowDamageQuest(QuestType.ClusterDamage, ArrowheadType.Cluster);

public sealed class LaserDamageQuest() : ArrowDamageQuest(QuestType.LaserDamage, ArrowheadType.Laser);

public sealed class SwordDamageQuest() : ArrowDamageQuest(QuestType.SwordDamage, ArrowheadType.Sword);

public sealed class ShardDamageQuest() : ArrowDamageQuest(QuestType.ShardDamage, ArrowheadType.Shard);

public sealed class FireDamageQuest() : ArrowDamageQuest(QuestType.FireDamage, ArrowheadType.Fire);

public sealed class IceDamageQuest() : ArrowDamageQuest(QuestType.IceDamage, ArrowheadType.Ice);

public sealed class TeslaDamageQuest() : ArrowDamageQuest(QuestType.TeslaDamage, ArrowheadType.Tesla);

public sealed class BombDamageQuest() : ArrowDamageQuest(QuestType.BombDamage, ArrowheadType.Bomb);

public sealed class ArcDamageQuest() : ArrowDamageQuest(QuestType.ArcDamage, ArrowheadType.Arc);

public sealed class EmptyShotQuest() : ArrowShotQuest(QuestType.EmptyShot, ArrowheadType.Empty);

public sealed class ClusterShotQuest() : ArrowShotQuest(QuestType.ClusterShot, ArrowheadType.Cluster);

public sealed class LaserShotQuest() : ArrowShotQuest(QuestType.LaserShot, ArrowheadType.Laser);

public sealed class SwordShotQuest() : ArrowShotQuest(QuestType.SwordShot, ArrowheadType.Sword);

public sealed class ShardShotQuest() : ArrowShotQuest(QuestType.ShardShot, ArrowheadType.Shard);

public sealed class FireShotQuest() : ArrowShotQuest(QuestType.FireShot, ArrowheadType.Fire);

public sealed class IceShotQuest() : ArrowShotQuest(QuestType.IceShot, ArrowheadType.Ice);

public sealed class TeslaShotQuest() : ArrowShotQuest(QuestType.TeslaShot, ArrowheadType.Tesla);

public sealed class BombShotQuest() : ArrowShotQuest(QuestType.BombShot, ArrowheadType.Bomb);

public sealed class ArcShotQuest() : ArrowShotQuest(QuestType.ArcShot, ArrowheadType.Arc);

/// <summary>A quest to watch an advert. Only used by <see cref="SponsorQuestControl"/> and never offered in other sections.</summary>
public sealed class WatchAds() : QuestStorageData(QuestType.WatchAds)
{
    public override bool CheckAvailability() => false;
}
