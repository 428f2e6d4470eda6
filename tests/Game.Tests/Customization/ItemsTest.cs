using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Tests;

public class ItemsTest
{
    private StartedGame game = null!;

    private static CustomizationProfile Items => ProfileManager.Profile.CustomizationProfile;

    [OneTimeSetUp]
    public void Start() => game = new();

    [OneTimeTearDown]
    public void End() => game.Dispose();

    [Test]
    public void ItemListsStartWithNoItemFollowedByTheRarest()
    {
        var hats = SettingsProvider.GetHatSettings().HatsDefaultOrder;
        Assert.That(hats[0].Type, Is.EqualTo(HatType.NoHat));
        Assert.That(hats.Skip(1).Select(static hat => hat.Rarity), Is.Ordered.Descending);
        var legendary = hats.Where(static hat => hat.Rarity == RarityType.Legendary).Select(static hat => hat.Name);
        Assert.That(legendary, Is.Ordered.Using((IComparer<string>)StringComparer.InvariantCulture));
        var hatsOfAnyRarity = SettingsProvider.GetHatSettings().GetHatsByRarity(RarityType.Any).Select(static hat => hat.Type);
        Assert.That(hatsOfAnyRarity, Has.None.EqualTo(HatType.NoHat).And.Not.Empty);
    }

    [Test]
    public void DuplicateItemsFromChestsBecomeDust()
    {
        var hat = SettingsProvider.GetHatSettings().GetHat(HatType.HatKingCrown);
        int dust = ProfileManager.GetResource(ResourceType.Dust), newItemCount = 0;
        void Count(Shop.SkinObject _) => newItemCount++;
        ProfileManager.NewSkinAdded += Count;
        CustomizationProfile.AddCustomizationFromChest([hat, new DustItemData(40, RarityType.Normal), hat]);
        ProfileManager.NewSkinAdded -= Count;
        int sellPrice = CustomizationItemSettings.GetDustSellPrice(CustomizeItemType.Hat, hat.Rarity);
        Assert.That((Items.IsOwned(CustomizeItemType.Hat, hat.BaseType), newItemCount), Is.EqualTo((true, 1)));
        Assert.That(ProfileManager.GetResource(ResourceType.Dust) - dust, Is.EqualTo(40 + sellPrice).And.GreaterThan(40));
    }

    [Test]
    public void APhraseCanOnlyBeInOneSlot()
    {
        var look = new FullCustomization();
        look.SetPhrases([PhraseType.PhraseJoy1, PhraseType.PhraseJoy2, PhraseType.PhraseJoy1]);
        PhraseType[] expected = [PhraseType.PhraseJoy1, PhraseType.PhraseJoy2, PhraseType.None];
        Assert.That(look.phrases, Is.EqualTo(expected));
        look.SetPhrases(new PhraseType[FullCustomization.PhraseSlotCount + 1]);
        Assert.That(look.phrases, Is.EqualTo(expected));
    }
}
