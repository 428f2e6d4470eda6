using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Tools.Saving;

/// <summary>
/// Game without a window, started and killed by <see cref="KillTrial"/>. A simulated player keeps opening chests and buying shop items. The
/// game saves after each step.
/// </summary>
internal static class ShopGame
{
    /// <summary>Command-line argument that starts this game.</summary>
    public const string Command = "play";

    /// <summary>Number of chests that the player starts with.</summary>
    private const int InitialChests = 1_000_000;

    /// <summary>Amount of each currency that the player starts with.</summary>
    private const int InitialCurrency = 1_000_000_000;

    private static readonly ResourceType[] currencies = [ResourceType.Coins, ResourceType.Gems, ResourceType.Dust];

    /// <summary>Measure of the player's progress that never decreases.</summary>
    private static int Points => ProfileManager.Profile.PlayerExp;

    /// <summary>Plays the game and prints reports for <see cref="KillTrial"/> until the process is killed. Never returns.</summary>
    /// <param name="folder">Folder for the game's save files.</param>
    public static int Play(string folder)
    {
        using var stage = new HeadlessStage(dataFolder: folder) { AllowsErrors = true };
        new SceneObject(nameof(Localization)).Add<Localization>();
        var provider = new SaveProvider();
        provider.Initialize();
        while (!provider.IsInitialized)
        {
            stage.Frame();
            Thread.Sleep(5);
        }

        Report.Send(Report.Loaded, Points);
        Report.Send(Report.Found, GetStateHash());

        if (!ChestProfile.HasChests())
        {
            ChestProfile.SetChestValue(ChestType.Chest1, InitialChests);
            foreach (var currency in currencies) ProfileManager.SetResource(currency, InitialCurrency, ResourceGainSource.CheatPanel);
        }
        Report.Send(Report.Changed, GetStateHash());

        bool? isSaved = null;
        SaveProvider.SaveCompleted += success => isSaved = success;
        while (true)
        {
            ProfileManager.Profile.PlayerExp++;
            if (ProfileManager.Profile.PlayerExp % 2 == 0) OpenChest();
            else Buy();

            // This report is always sent before the change is on disk, because a save takes several frames.
            Report.Send(Report.Changed, GetStateHash());
            SaveProvider.Save(withCloud: false);
            while (isSaved is null) stage.Frame();
            Report.Send(isSaved.Value ? Report.Saved : Report.Failed, Points);
            isSaved = null;
        }
    }

    private static void OpenChest()
    {
        var cards = SettingsProvider.GetChestSettings(ChestType.Chest1)!.GetReward();
        CustomizationProfile.AddCustomizationFromChest(cards.Select(static card => card.Item), pay: static () => ChestProfile.RemoveChest(ChestType.Chest1, 1));
    }

    /// <summary>Buys a random shop item, then restocks all shop sections that are sold out or due for new items.</summary>
    private static void Buy()
    {
        ShopLot[] lots = [.. ShopState.Stalls.SelectMany(static stall => stall.GetLots()).Where(static lot => lot.IsActive)];
        var purchase = lots[Rnd.Random(0, lots.Length)].Purchase();
        if (purchase is null)
            throw new InvalidOperationException("A purchase failed, although the player has enough money.");

        var stalls = ShopState.Stalls.OfType<TimedStall>().Where(static stall => stall.IsResetDue || !stall.GetLots().Any(static lot => lot.IsActive));
        foreach (var stall in stalls) stall.UpdateLots();
    }

    /// <summary>
    /// Returns a hash of the player's resources, chests and items, and of the shop items still for sale. <see cref="KillTrial"/> compares
    /// it with earlier ones to detect incomplete saves.
    /// </summary>
    private static int GetStateHash()
    {
        var ownedItems = from kind in Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust])
            from item in CustomizationItemSettings.Of(kind).GetItems()
            select item.IsOwned() ? 1 : 0;
        var resources = Enum.GetValues<ResourceType>().Select(ProfileManager.GetResource);
        var chests = Enum.GetValues<ChestType>()
            .SelectMany(static chest => new[] { ChestProfile.GetChestValue(chest), ChestProfile.GetMilestoneProgress(chest) });
        var lots = ShopState.Stalls.SelectMany(static stall => stall.GetLots()).Select(static lot => lot.IsActive ? 1 : 0);

        int[] values = [.. resources, .. chests, .. ownedItems, .. lots];
        return values.Aggregate(17, static (sum, value) => unchecked(sum * 31 + value));
    }
}
