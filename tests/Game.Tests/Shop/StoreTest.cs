/*
 * Tests how purchases are reported, settled and delivered, both for the gem store and for the
 * sandbox store that stands in for real payments. A store answers through its Answered event, and
 * the buyer confirms with Settle. The stages of a test share one data folder, so disposing of a
 * stage and creating another acts as a restart of the game. CreateStage must come before
 * CreateStore, and the reports only arrive while the stage runs.
 */
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tests;

public class StoreTest
{
    /// <summary>Time to wait for the sandbox store to report a purchase, in seconds.</summary>
    private const double ResultDelay = 3;

    /// <summary>
    /// Product and outcome of each sandbox report, in order of arrival across all restarts of a
    /// test. Begin clears it because NUnit by default uses one instance of the class for all its
    /// tests.
    /// </summary>
    private readonly List<(string, bool)> results = [];
    private string folder = null!;

    [SetUp]
    public void Begin()
    {
        results.Clear();
        folder = Directory.CreateTempSubdirectory().FullName;
        AppState.IsGameStarted = true;
    }

    [TearDown]
    public void End()
    {
        AppState.IsGameStarted = false;
        SafeFile.DeleteFolder(folder);
    }

    [Test]
    public void GemsAreOnlySpentOnceThePurchaseIsSettled()
    {
        using var stage = CreateStage();
        ProfileManager.SetResource(ResourceType.Gems, 50, ResourceGainSource.CheatPanel);
        var store = new GemStore();
        // With 50 gems a price of 51 is refused, while a price of exactly 50 is accepted below.
        Assert.That(store.Buy("hat", 51), Is.False);
        List<int> remainingGems = [];
        // The gem store answers before Buy returns, so no stage has to run. The balance is still
        // 50 when the answer arrives and drops to 0 through Settle.
        store.Answered += answer =>
        {
            remainingGems.Add(ProfileManager.GetResource(ResourceType.Gems));
            answer.Settle!();
            remainingGems.Add(ProfileManager.GetResource(ResourceType.Gems));
        };
        Assert.That((store.Buy("hat", 50), string.Join(' ', remainingGems)), Is.EqualTo((true, "50 0")));
    }

    [Test]
    public void TheSandboxStoreReportsPurchasesUntilTheyAreSettled()
    {
        using (var stage = CreateStage())
        {
            var store = CreateStore(settles: true);
            // The second call for the same product must return false, while other products can
            // still be bought at the same time.
            foreach (string product in new[] { "a", "b", "c" })
                Assert.That((store.Buy(product, 1), store.Buy(product, 1)), Is.EqualTo((true, false)), "the purchase of this product is still in progress");
            stage.Run(ResultDelay);
        }

        using (var stage = CreateStage())
        {
            // This session leaves the third purchase unsettled, so the next one has to report it
            // again.
            CreateStore(settles: false);
            stage.Run(ResultDelay);
        }

        // The first pass settles the third purchase. The second must add no result, which keeps
        // the list at four entries.
        for (int start = 0; start < 2; start++)
        {
            using var stage = CreateStage();
            CreateStore(settles: true);
            stage.Run(ResultDelay);
        }

        // The third purchase is only reported after a restart, and again after each further restart until it is settled.
        Assert.That(results, Is.EqualTo(new[] { ("a", true), ("b", false), ("c", true), ("c", true) }));
    }

    [Test]
    public void APaidLotDeliversAllItsContents()
    {
        using var stage = CreateStage();
        // The amount applies to each name, so this pack must add 70 coins and also 70 dust.
        var lot = new IAPShopLot
        {
            Id = "pack", DisplayName = "", LotContent = "", Names = ["Coins", "Dust"], Currency = "", Amount = "70", Price = "1.99",
            ItemImage = "",
        };
        int coins = ProfileManager.GetResource(ResourceType.Coins), dust = ProfileManager.GetResource(ResourceType.Dust);
        bool isSettled = false;
        Assert.That(
            (lot.Purchase(), ProfileManager.GetResource(ResourceType.Coins)), Is.EqualTo(((object?)null, coins)),
            "the gem store doesn't sell lots for real money");
        // GrantContent must deliver and then call back before it returns, as the result is checked
        // without running the stage.
        lot.GrantContent(() => isSettled = true);
        Assert.That(
            (isSettled, ProfileManager.GetResource(ResourceType.Coins), ProfileManager.GetResource(ResourceType.Dust)),
            Is.EqualTo((true, coins + 70, dust + 70)));
    }

    /// <summary>
    /// Starts a session on the shared folder; the caller disposes of the stage. The profile is
    /// reset each time, so a pending purchase has to outlast that reset for the restart test to
    /// pass.
    /// </summary>
    private HeadlessStage CreateStage()
    {
        var stage = new HeadlessStage(dataFolder: folder);
        new SceneObject(nameof(Localization)).Add<Localization>();
        ProfileManager.ResetProfile();
        return stage;
    }

    private SandboxStore CreateStore(bool settles)
    {
        var store = Script.CreateInstance<SandboxStore>(isImmortal: true);
        // Subscribe before the stage runs, or reports would be missed. Settle is only invoked if
        // the answer has one.
        store.Answered += answer =>
        {
            results.Add((answer.Product, answer.IsBought));
            if (settles) answer.Settle?.Invoke();
        };
        return store;
    }
}
