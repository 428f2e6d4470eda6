using Kelthorn.Arrows;
using Kelthorn.Profile;
using PolyType;

namespace Kelthorn.Progression;

/// <summary>Something to do with one kind of arrow.</summary>
public abstract class ArrowQuest(QuestType type, ArrowheadType arrow) : QuestStorageData(type)
{
    [PropertyShape(Ignore = true)] public ArrowheadType Arrow { get; } = arrow;

    public override bool CheckAvailability() => ProfileManager.GetArrowLevel(Arrow) > 0;
}

public abstract class ArrowShotQuest(QuestType type, ArrowheadType arrow) : ArrowQuest(type, arrow);

public abstract class ArrowDamageQuest(QuestType type, ArrowheadType arrow) : ArrowQuest(type, arrow)
{
    public override void Setup() => AskForDamage(GetArrowDamage(Arrow));
}
