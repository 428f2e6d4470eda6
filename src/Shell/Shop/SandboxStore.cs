using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Simulates a store that takes real money, for testing. Of every three purchases, the first succeeds, the second fails, and the third
/// succeeds but is only reported after a restart. Paid products are reported at every start until the profile that contains them has been
/// saved.
/// </summary>
public sealed class SandboxStore : Script, IStore
{
    /// <summary>Key of the preference that stores the outcome of the next purchase.</summary>
    private const string TurnKey = "sandbox store turn";

    /// <summary>Key of the preference that stores <see cref="Paid"/>.</summary>
    private const string PaidKey = "sandbox store paid";

    /// <summary>Time between a purchase and its result, in seconds.</summary>
    private const float AnswerSeconds = 2;

    /// <summary>Outcome of a purchase that fails.</summary>
    private const int Refused = 1;

    /// <summary>Outcome of a purchase that succeeds, but is only reported after a restart.</summary>
    private const int ToldLater = 2;

    /// <summary>Number of possible outcomes. Outcome 0 is a normal purchase.</summary>
    private const int Turns = 3;

    /// <summary>Products whose purchase is still in progress. They can't be bought again until the result has been reported.</summary>
    private readonly HashSet<string> waiting = [];

    public event Action<StoreAnswer>? Answered;

    public ResourceType? Currency => null;

    private Preferences Memory => Stage.Platform.Preferences;

    /// <summary>Products that have been paid for, but aren't in the saved profile yet.</summary>
    private string[] Paid
    {
        get => Memory.GetString(PaidKey).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        set
        {
            Memory.SetString(PaidKey, string.Join('\n', value));
            Memory.Flush();
        }
    }

    public bool Sells(IAPShopLot lot) => true;

    public string GetPriceText(float price) => $"TEST {NumberFormatHelper.Format(price)}";

    public bool Buy(string product, float price)
    {
        if (!waiting.Add(product)) return false;

        int turn = Memory.GetInt(TurnKey);
        Memory.SetInt(TurnKey, (turn + 1) % Turns);
        if (turn != Refused) Paid = [.. Paid, product];
        if (turn != ToldLater) StartRoutine(Answer(product, isPaid: turn != Refused));
        return true;
    }

    protected override void OnCreated()
    {
        string[] left = Paid;
        waiting.UnionWith(left);
        RunByCondition(static () => AppState.IsGameStarted, () =>
        {
            foreach (string product in left) StartRoutine(Answer(product, isPaid: true));
        });
    }

    /// <summary>Reports the result of a purchase after a short delay.</summary>
    private IEnumerator Answer(string product, bool isPaid)
    {
        yield return Wait.RealSeconds(AnswerSeconds);
        waiting.Remove(product);
        Answered.Raise(new(product, isPaid ? () => StartRoutine(Forget(product)) : null));
    }

    /// <summary>Removes a product from <see cref="Paid"/> once the profile has been saved.</summary>
    private IEnumerator Forget(string product)
    {
        yield return null;      // the player receives the product in this frame
        var writing = SaveProvider.SaveNow();
        while (!writing.IsCompleted) yield return null;
        if (writing.IsCompletedSuccessfully) Paid = [.. Paid.Except([product])];
    }
}
