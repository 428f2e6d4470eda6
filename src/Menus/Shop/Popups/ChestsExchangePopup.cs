using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Shop;

/// <summary>
/// Popup that exchanges all chests from old versions of the game for gems. Takes the gems from a preceding key exchange as its argument.
/// </summary>
public sealed class ChestsExchangePopup : ExchangePopup
{
    /// <summary>Gems from the key exchange. They fly to the counter together with the gems for the chests.</summary>
    private int before;

    private ChestsExchangePopup(PopupFrame frame, Label old, Label gems, Button take) : base(frame, old, gems, take)
    {
    }

    protected override int Count => Profile.ChestValues?.Values.Sum() ?? 0;

    protected override int Rate => 20;

    protected override ResourceGainSource Source => ResourceGainSource.ChestExchange;

    public override void Setup(object[] args) => before = args is [ValueTuple<ResourceType, int> former] ? former.Item2 : 0;

    internal static ChestsExchangePopup Build(PageMaker make, Transform? parent) =>
        Build(make, parent, "ChestExchange", Icon.Chest, static (frame, old, gems, take) => new ChestsExchangePopup(frame, old, gems, take));

    protected override void Pay()
    {
        Profile.ChestValues = [];
        Profile.ChestProfile.IsKeyExchange = false;
    }

    protected override void GoOn(int amount) =>
        CurrencyManager.I.PlayAddAnimation(ResourceType.Gems, CurrencyManager.I.Transform.Position, before + amount);
}
