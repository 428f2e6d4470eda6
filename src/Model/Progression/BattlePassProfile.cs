namespace Kelthorn.Progression;

/// <summary>The player's battle pass: the season that runs, and earlier ones with rewards that he may still take.</summary>
public sealed class BattlePassProfile
{
    /// <summary>Nothing between seasons.</summary>
    public BpSeasonProfile? CurrentSeason { get; set; }

    public List<BpSeasonProfile> PreviousSeasons { get; set; } = [];

    public int TokensAmount { get; set; }

    /// <summary>Tokens grow back from here.</summary>
    public DateTime TokenResetTime { get; set; }

    /// <summary>Since when <see cref="NumberTokenPurchases"/> counts.</summary>
    public DateTime PurchasesTokenResetTime { get; set; }

    public int NumberTokenPurchases { get; set; }

    /// <summary>Will let a battle count for the season; so far there is none.</summary>
    public void SpendTokenAndAddExp(int exp) { }

    public void SetDefaultData()
    {
        TokensAmount = NumberTokenPurchases = 0;
        TokenResetTime = PurchasesTokenResetTime = DateTime.MinValue;
        CurrentSeason?.SetDefaultData();
    }
}
