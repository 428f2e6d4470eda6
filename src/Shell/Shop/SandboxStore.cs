using System.Collections;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// Plays a store for money, to try out what such stores do. Its answers take turns: bought, refused, and bought but told only after a restart. What was paid is
/// remembered until a profile is saved that has the things.
/// </summary>
public sealed class SandboxStore : Script, IStore
{
    private const string TurnKey = "sandbox store turn", PaidKey = "sandbox store paid";
    private const float AnswerSeconds = 2;
    private const int Refused = 1, ToldLater = 2, Turns = 3;

    private readonly HashSet<string> waiting = [];

    public event Action<StoreAnswer>? Answered;

    public ResourceType? Currency => null;

    private Preferences Memory => Stage.Platform.Preferences;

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

    private IEnumerator Answer(string product, bool isPaid)
    {
        yield return Wait.RealSeconds(AnswerSeconds);
        waiting.Remove(product);
        Answered.Raise(new(product, isPaid ? () => StartRoutine(Forget(product)) : null));
    }

    private IEnumerator Forget(string product)
    {
        yield return null;      // in this frame the things are given
        var writing = SaveProvider.SaveNow();
        while (!writing.IsCompleted) yield return null;
        if (writing.IsCompletedSuccessfully) Paid = [.. Paid.Except([product])];
    }
}
