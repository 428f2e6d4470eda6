using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Base class of all rewards.</summary>
/// <typeparam name="T">Type that identifies the reward among others of its kind, such as <see cref="ResourceType"/>.</typeparam>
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

    public virtual IRewardItem GetUsefulReward() => this;

    public abstract void Grant();

    public virtual void SetCount(int count) => Count = count;

    /// <summary>Formats an amount, such as "x 5".</summary>
    protected static string FormatCount(int count) => $"x {NumberFormatHelper.Format(count)}";
}
