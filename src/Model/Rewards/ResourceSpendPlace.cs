namespace Kelthorn.Rewards;

/// <summary>Purpose for which the player spent a resource, for analytics.</summary>
public abstract record ResourceSpendPlace(SpendPlaceKind Kind, string Detail);

public sealed record NewQuestSpendPlace() : ResourceSpendPlace(SpendPlaceKind.NewQuest, "new_quest");

public sealed record GiftOpenSpendPlace(string Name, int Level) : ResourceSpendPlace(SpendPlaceKind.GiftOpen, $"gift_open_{Name}_{Level}");

public sealed record ChestPurchaseSpendPlace(ChestType Type) : ResourceSpendPlace(SpendPlaceKind.ChestOpen, $"{Type}");

public sealed record ShopSpendPlace(string LotContent, string Amount) : ResourceSpendPlace(SpendPlaceKind.Shop, $"shop_{LotContent}_{Amount}");

public sealed record UpgradeSpendPlace(string Item, int Level) : ResourceSpendPlace(SpendPlaceKind.Upgrade, $"upgrade_{Item}_{Level}");

/// <summary>Entry price of a battle in an arena.</summary>
public sealed record ArenaSpendPlace(int Arena) : ResourceSpendPlace(SpendPlaceKind.Arena, $"arena_{Arena}");

public sealed record BpTokenSpendPlace() : ResourceSpendPlace(SpendPlaceKind.TokenBattlePass, "token_bp");

public sealed record BpSkipSpendPlace() : ResourceSpendPlace(SpendPlaceKind.SkipLevelBattlePass, "skip_bp");

public sealed record BpPurchaseSpendPlace(bool IsBase) : ResourceSpendPlace(SpendPlaceKind.BattlePassPurchase, $"purchase_bp_{(IsBase ? "base" : "premium")}");
