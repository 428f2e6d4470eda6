using Kelthorn.Arrows;
using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Progression;

/// <summary>A quest that requires a certain type of arrow. Only offered to players who have that arrow.</summary>
public abstract class ArrowQuest(QuestType type, ArrowheadType arrow) : QuestStorageData(type)
{
    [PropertyShape(Ignore = true)] public ArrowheadType Arrow { get; } = arrow;

    public override bool CheckAvailability() => ProfileManager.GetArrowLevel(Arrow) > 0;
}

/// <summary>A quest to shoot a number of arrows of one type.</summary>
public abstract class ArrowShotQuest(QuestType type, ArrowheadType arrow) : ArrowQuest(type, arrow);

/// <summary>A quest to deal damage with one type of arrow.</summary>
public abstract class ArrowDamageQuest(QuestType type, ArrowheadType arrow) : ArrowQuest(type, arrow)
{
    public override void Setup() => SetDamageTarget(GetArrowDamage(Arrow));
}
