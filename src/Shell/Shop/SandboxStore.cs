using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Simulates a real-money store for testing. Of every three purchases, the first succeeds, the second fails, and the third succeeds but is
/// only reported after a restart. Paid products are reported at every start until the profile that contains them has been saved.
/// </summary>
public sealed class SandboxStore : Script, IStore
{
    /// <summary>Preference key for the outcome of the next purchase.</summary>
    private const string OutcomeKey = "sandbox store turn";

    /// <summary>Preference key for <see cref="PaidProducts"/>.</summary>
    private const string PaidProductsKey = "sandbox store paid";

    /// <summary>Delay between a purchase and its result, in seconds.</summary>
    private const float AnswerSeconds = 2;

    /// <summary>Outcome of a purchase that fails.</summary>
    private const int FailedOutcome = 1;

    /// <summary>Outcome of a purchase that succeeds, but is only reported after a restart.</summary>
    private const int DelayedOutcome = 2;

    /// <summary>Number of possible outcomes. Outcome 0 is a normal purchase.</summary>
    private const int OutcomeCount = 3;

    /// <summary>
    /// IDs of products whose purchase is still in progress. They can't be bought again until the result has been reported.
    /// </summary>
    private readonly HashSet<string> pendingProducts = [];

    public event Action<StoreAnswer>? Answered;

    public ResourceType? Currency => null;

    private Preferences Preferences => Stage.Platform.Preferences;

    /// <summary>IDs of products that have been paid for, but aren't in the saved profile yet.</summary>
    private string[] PaidProducts
    {
        get => Preferences.GetString(PaidProductsKey).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        set
        {
            Preferences.SetString(PaidProductsKey, string.Join('\n', value));
            Preferences.Flush();
        }
    }

    public bool Sells(IAPShopLot lot) => true;

    public string GetPriceText(float price) => $"TEST {NumberFormatHelper.Format(price)}";

    public bool Buy(string product, float price)
    {
        if (!pendingProducts.Add(product)) return false;

        int outcome = Preferences.GetInt(OutcomeKey);
        Preferences.SetInt(OutcomeKey, (outcome + 1) % OutcomeCount);
        if (outcome != FailedOutcome) PaidProducts = [.. PaidProducts, product];
        if (outcome != DelayedOutcome) StartRoutine(ReportResult(product, isPaid: outcome != FailedOutcome));
        return true;
    }

    protected override void OnCreated()
    {
        string[] paidProducts = PaidProducts;
        pendingProducts.UnionWith(paidProducts);
        RunByCondition(static () => AppState.IsGameStarted, () =>
        {
            foreach (string product in paidProducts) StartRoutine(ReportResult(product, isPaid: true));
        });
    }

    /// <summary>Reports the result of a purchase after a short delay.</summary>
    private IEnumerator ReportResult(string product, bool isPaid)
    {
        yield return Wait.RealSeconds(AnswerSeconds);
        pendingProducts.Remove(product);
        Answered.Raise(new(product, isPaid ? () => StartRoutine(RemoveWhenSaved(product)) : null));
    }

    /// <summary>Saves the profile and, if that succeeds, removes a product from <see cref="PaidProducts"/>.</summary>
    private IEnumerator RemoveWhenSaved(string product)
    {
        yield return null;                                  // the player receives the product in this frame
        var saveTask = SaveProvider.SaveNow();
        while (!saveTask.IsCompleted) yield return null;
        if (saveTask.IsCompletedSuccessfully) PaidProducts = [.. PaidProducts.Except([product])];
    }
}
