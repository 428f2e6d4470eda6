using System.Globalization;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>
/// The default store. It takes gems instead of real money, so that players can get everything by playing. Purchases complete immediately.
/// </summary>
public sealed class GemStore : IStore
{
    public event Action<StoreAnswer>? Answered;

    public ResourceType? Currency => ResourceType.Gems;

    public bool Sells(IAPShopLot lot) => false;

    public string GetPriceText(float price) => NumberFormatHelper.Format((int)price);

    public bool Buy(string product, float price)
    {
        int gems = (int)price;
        if (ProfileManager.GetResource(ResourceType.Gems) < gems) return false;
        var place = new ShopSpendPlace(product, gems.ToString(CultureInfo.InvariantCulture));
        Answered.Raise(new(product, () => ProfileManager.SpendResource(ResourceType.Gems, gems, place)));
        return true;
    }
}
