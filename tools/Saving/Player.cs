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
/// The game that is killed. It has no window, earns one point of experience after the other, opens a chest or buys something with each, saves that, and says so.
/// </summary>
internal static class Player
{
    public const string Command = "play";

    private const int Chests = 1_000_000, Riches = 1_000_000_000;

    private static readonly ResourceType[] currencies = [ResourceType.Coins, ResourceType.Gems, ResourceType.Dust];

    private static int Points => ProfileManager.Profile.PlayerExp;

    public static int Play(string folder)
    {
        using var stage = new HeadlessStage(dataFolder: folder) { AllowsFaults = true };
        new SceneObject(nameof(Localization)).Add<Localization>();
        var provider = new SaveProvider();
        provider.Initialize();
        while (!provider.IsInitialized)
        {
            stage.Frame();
            Thread.Sleep(5);
        }
        Report.Say(Report.Loaded, Points);
        Report.Say(Report.Found, Describe());
        if (!ChestProfile.HasChests())
        {
            ChestProfile.SetChestValue(ChestType.Chest1, Chests);
            foreach (var currency in currencies) ProfileManager.SetResource(currency, Riches, ResourceGainSource.CheatPanel);
        }
        Report.Say(Report.Changed, Describe());

        bool? isSafe = null;
        SaveProvider.SaveCompleted += success => isSafe = success;
        while (true)
        {
            ProfileManager.Profile.PlayerExp++;
            if (ProfileManager.Profile.PlayerExp % 2 == 0) OpenChest();
            else Buy();
            // It can't have been written before this is said: that takes some frames.
            Report.Say(Report.Changed, Describe());
            SaveProvider.Save(withCloud: false);
            while (isSafe is null) stage.Frame();
            Report.Say(isSafe.Value ? Report.Saved : Report.Failed, Points);
            isSafe = null;
        }
    }

    private static void OpenChest()
    {
        var cards = SettingsProvider.GetChestSettings(ChestType.Chest1)!.GetReward();
        CustomizationProfile.AddCustomizationFromChest(cards.Select(static card => card.Item), pay: static () => ChestProfile.RemoveChest(ChestType.Chest1, 1));
    }

    /// <summary>Anything that the shop has, also what is free. Once little is left, there are other lots.</summary>
    private static void Buy()
    {
        ShopLot[] lots = [.. ShopState.Stalls.SelectMany(static stall => stall.GetLots()).Where(static lot => lot.IsActive)];
        if (lots[Rnd.Random(0, lots.Length)].Purchase() is null) throw new InvalidOperationException("He could pay and got nothing.");
        foreach (var stall in ShopState.Stalls.OfType<TimedStall>().Where(static stall => stall.IsResetDue || !stall.GetLots().Any(static lot => lot.IsActive))) stall.UpdateLots();
    }

    /// <summary>A number that any other purse, count of chests, thing or sold lot would change.</summary>
    private static int Describe()
    {
        var things = from kind in Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust])
            from item in CustomizationItemSettings.Of(kind).GetItems()
            select item.IsOwned() ? 1 : 0;
        var resources = Enum.GetValues<ResourceType>().Select(ProfileManager.GetResource);
        var chests = Enum.GetValues<ChestType>().SelectMany(static chest => new[] { ChestProfile.GetChestValue(chest), ChestProfile.GetMilestoneProgress(chest) });
        var lots = ShopState.Stalls.SelectMany(static stall => stall.GetLots()).Select(static lot => lot.IsActive ? 1 : 0);
        int[] all = [.. resources, .. chests, .. things, .. lots];
        return all.Aggregate(17, static (sum, part) => unchecked(sum * 31 + part));
    }
}
