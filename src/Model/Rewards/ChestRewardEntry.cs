using Kelthorn.Customization;

namespace Kelthorn.Rewards;

/// <summary>A card out of a chest.</summary>
/// <param name="Item">Something to wear or to say, or an amount of dust.</param>
/// <param name="IsDuplicate">The player has it already, or an earlier card of the same chest brings it.</param>
public sealed record ChestRewardEntry(CustomizationItemData Item, bool IsDuplicate);
