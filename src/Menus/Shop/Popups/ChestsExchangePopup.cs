using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Shop;

/// <summary>
/// Popup that exchanges all chests from old versions of the game for gems. If a key exchange came first, the resource type and amount that
/// it gave the player are passed as the argument.
/// </summary>
public sealed class ChestsExchangePopup : ExchangePopup
{
    /// <summary>Number of gems from the preceding key exchange. They fly to the counter together with the gems for the chests.</summary>
    private int keyGems;

    private ChestsExchangePopup(PopupFrame frame, Label oldLabel, Label gemsLabel, Button takeButton) : base(frame, oldLabel, gemsLabel, takeButton)
    {
    }

    protected override int ItemCount => Profile.ChestValues?.Values.Sum() ?? 0;

    protected override int GemsPerItem => 20;

    protected override ResourceGainSource Source => ResourceGainSource.ChestExchange;

    public override void Setup(object[] args) => keyGems = args is [ValueTuple<ResourceType, int> keyExchange] ? keyExchange.Item2 : 0;

    internal static ChestsExchangePopup Build(PageMaker make, Transform? parent) =>
        Build(
            make, parent, "ChestExchange", Icon.Chest,
            static (frame, oldLabel, gemsLabel, takeButton) =>
                new ChestsExchangePopup(frame, oldLabel, gemsLabel, takeButton));

    protected override void RemoveItems()
    {
        Profile.ChestValues = [];
        Profile.ChestProfile.IsKeyExchange = false;
    }

    protected override void OnExchanged(int amount) =>
        CurrencyManager.I.PlayAddAnimation(ResourceType.Gems, CurrencyManager.I.Transform.Position, keyGems + amount);
}
