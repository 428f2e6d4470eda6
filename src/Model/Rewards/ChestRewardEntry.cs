using Kelthorn.Customization;

namespace Kelthorn.Rewards;

/// <summary>A card from a chest.</summary>
/// <param name="Item">The item on the card, or an amount of dust.</param>
/// <param name="IsDuplicate">Whether the player already owns the item, or an earlier card from the same chest contains it.</param>
public sealed record ChestRewardEntry(CustomizationItemData Item, bool IsDuplicate);
