using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;

namespace Kelthorn.Tools.Saving;

/// <summary>
/// The game that is killed. It has no window, earns one point of experience after the other, opens a chest with each, saves that, and says so.
/// </summary>
internal static class Player
{
    public const string Command = "play", Loaded = "loaded", Saved = "saved", Failed = "failed", Found = "found", Opened = "opened";

    private const int Chests = 1_000_000;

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
        Say(Loaded);
        Say(Found, Describe());
        if (!ChestProfile.HasChests()) ChestProfile.SetChestValue(ChestType.Chest1, Chests);
        Say(Opened, Describe());

        bool? isSafe = null;
        SaveProvider.SaveCompleted += success => isSafe = success;
        while (true)
        {
            ProfileManager.Profile.PlayerExp++;
            OpenChest();
            // It can't have been written before this is said: that takes some frames.
            Say(Opened, Describe());
            SaveProvider.Save(withCloud: false);
            while (isSafe is null) stage.Frame();
            Say(isSafe.Value ? Saved : Failed);
            isSafe = null;
        }
    }

    private static void OpenChest()
    {
        var cards = SettingsProvider.GetChestSettings(ChestType.Chest1)!.GetReward();
        CustomizationProfile.AddCustomizationFromChest(cards.Select(static card => card.Item), pay: static () => ChestProfile.RemoveChest(ChestType.Chest1, 1));
    }

    /// <summary>A number that any other count of chests, things or dust would change.</summary>
    private static int Describe()
    {
        var things = from kind in Enum.GetValues<CustomizeItemType>().Except([CustomizeItemType.Dust])
            from item in CustomizationItemSettings.Of(kind).GetItems()
            select item.IsOwned() ? 1 : 0;
        int[] all = [ChestProfile.GetChestValue(ChestType.Chest1), ProfileManager.GetResource(ResourceType.Dust), .. things];
        return all.Aggregate(17, static (sum, part) => unchecked(sum * 31 + part));
    }

    private static void Say(string what, int? number = null) => Console.Out.WriteLine($"{what} {number ?? ProfileManager.Profile.PlayerExp}");
}
