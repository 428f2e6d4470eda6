/*
 * Supplies the key-specific parts of an exchange whose steps run in the base class: it grants the
 * gems while the keys are removed, closes the popup, then calls the last step here.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Shop;

/// <summary>
/// Popup that exchanges all keys from old versions of the game for gems. If the player also has old chests, a
/// <see cref="ChestsExchangePopup"/> follows.
/// </summary>
public sealed class KeyExchangePopup : ExchangePopup
{
    private KeyExchangePopup(PopupFrame frame, Label oldLabel, Label gemsLabel, Button takeButton) : base(frame, oldLabel, gemsLabel, takeButton)
    {
    }

    protected override int ItemCount => ProfileManager.GetResource(ResourceType.Keys);

    protected override int GemsPerItem => 2;

    protected override ResourceGainSource Source => ResourceGainSource.KeyExchange;

    internal static KeyExchangePopup Build(PageMaker make, Transform? parent) =>
        Build(
            make, parent, "KeyExchange", Icon.Key,
            static (frame, oldLabel, gemsLabel, takeButton) =>
                new KeyExchangePopup(frame, oldLabel, gemsLabel, takeButton));

    protected override void RemoveItems()
    {
        // The gem amount was computed from the key count beforehand, so zeroing the keys doesn't
        // reduce it.
        ProfileManager.SetResource(ResourceType.Keys, 0, Source);
        // If true, this stays set until the chest exchange clears it.
        Profile.ChestProfile.IsKeyExchange = HasOldChests;
    }

    protected override void OnExchanged(int amount)
    {
        if (HasOldChests)
        {
            // Only the animation is postponed: 10 keys pass on 20 gems, and 3 chests then make 80
            // fly. Setup there matches this exact tuple type, otherwise it counts 0.
            OverlayPopupController.I.ShowPopup(OverlayPopupType.ChestExchange, (ResourceType.Gems, amount));
        }
        else
        {
            CurrencyManager.I.PlayAddAnimation(ResourceType.Gems, CurrencyManager.I.Transform.Position, amount);
        }
    }
}
