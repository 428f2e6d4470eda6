using Kelthorn.Arrows;
using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Progression;

/// <summary>Base class for quests that require a specific arrow type. Only offered to players who own that arrow.</summary>
public abstract class ArrowQuest(QuestType type, ArrowheadType arrow) : QuestStorageData(type)
{
    [PropertyShape(Ignore = true)] public ArrowheadType Arrow { get; } = arrow;

    public override bool CheckAvailability() => ProfileManager.GetArrowLevel(Arrow) > 0;
}

/// <summary>Base class for quests to shoot a number of arrows of a specific type.</summary>
public abstract class ArrowShotQuest(QuestType type, ArrowheadType arrow) : ArrowQuest(type, arrow);

/// <summary>Base class for quests to deal damage with a specific arrow type.</summary>
public abstract class ArrowDamageQuest(QuestType type, ArrowheadType arrow) : ArrowQuest(type, arrow)
{
    public override void Setup() => SetDamageTarget(GetArrowDamage(Arrow));
}
