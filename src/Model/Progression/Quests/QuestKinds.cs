namespace Kelthorn.Progression;

// One class for each kind, whose name is saved with the quest.

public sealed class HeadshotsQuest() : QuestStorageData(QuestType.Headshots);

public sealed class AnyDamageQuest() : QuestStorageData(QuestType.AnyDamage);

public sealed class EmptyDamageQuest() : QuestStorageData(QuestType.EmptyDamage);

public sealed class ClusterDamageQuest() : QuestStorageData(QuestType.ClusterDamage);

public sealed class LaserDamageQuest() : QuestStorageData(QuestType.LaserDamage);

public sealed class SwordDamageQuest() : QuestStorageData(QuestType.SwordDamage);

public sealed class ShardDamageQuest() : QuestStorageData(QuestType.ShardDamage);

public sealed class FireDamageQuest() : QuestStorageData(QuestType.FireDamage);

public sealed class IceDamageQuest() : QuestStorageData(QuestType.IceDamage);

public sealed class TeslaDamageQuest() : QuestStorageData(QuestType.TeslaDamage);

public sealed class BombDamageQuest() : QuestStorageData(QuestType.BombDamage);

public sealed class ArcDamageQuest() : QuestStorageData(QuestType.ArcDamage);

public sealed class EmptyShotQuest() : QuestStorageData(QuestType.EmptyShot);

public sealed class ClusterShotQuest() : QuestStorageData(QuestType.ClusterShot);

public sealed class LaserShotQuest() : QuestStorageData(QuestType.LaserShot);

public sealed class SwordShotQuest() : QuestStorageData(QuestType.SwordShot);

public sealed class ShardShotQuest() : QuestStorageData(QuestType.ShardShot);

public sealed class FireShotQuest() : QuestStorageData(QuestType.FireShot);

public sealed class IceShotQuest() : QuestStorageData(QuestType.IceShot);

public sealed class TeslaShotQuest() : QuestStorageData(QuestType.TeslaShot);

public sealed class BombShotQuest() : QuestStorageData(QuestType.BombShot);

public sealed class ArcShotQuest() : QuestStorageData(QuestType.ArcShot);

public sealed class WatchAds() : QuestStorageData(QuestType.WatchAds);
