using Morvek.Common;

namespace Kelthorn.Rewards;

/// <typeparam name="T">What tells one of its kind from another.</typeparam>
public abstract class RewardItemModel<T>(T item, RewardType kind, RarityType rarity) : IRewardItem where T : notnull
{
    public T Item => item;

    public RewardType RewardKind { get; protected init; } = kind;

    public RarityType Rarity => rarity;

    public int ItemId { get; protected init; } = item is Enum ? Convert.ToInt32(item) : item as int? ?? 0;

    public int Count { get; protected set; } = 1;

    public string Icon { get; protected init; } = "";

    public string TypeText { get; protected init; } = "";

    public string RibbonText { get; protected set; } = "";

    public string RewardId { get; protected set; } = "";

    public virtual string Description => "";

    public virtual IRewardItem? GetDuplicateReward() => null;

    public virtual IRewardItem GetUseful() => this;

    public abstract void Grant();

    public virtual void SetCount(int count) => Count = count;

    protected static string Times(int count) => $"x {NumberFormatHelper.Format(count)}";
}
