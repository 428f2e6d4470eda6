using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Popup that exchanges items from old versions of the game for gems. The player can't decline.</summary>
public abstract class ExchangePopup : StandardOverlayPopup
{
    private const float TextSize = 66, ArrowSize = 48;

    private readonly Label oldLabel, gemsLabel;

    private protected ExchangePopup(PopupFrame frame, Label oldLabel, Label gemsLabel, Button takeButton) : base(frame)
    {
        (this.oldLabel, this.gemsLabel) = (oldLabel, gemsLabel);
        OnClick(takeButton, Accept);
    }

    /// <summary>Number of old items that the player still has.</summary>
    protected abstract int ItemCount { get; }

    /// <summary>Number of gems that the player gets for each old item.</summary>
    protected abstract int GemsPerItem { get; }

    protected abstract ResourceGainSource Source { get; }

    protected static ProfileData Profile => ProfileManager.Profile;

    protected static bool HasOldChests => Profile.ChestValues?.Values.Any(static count => count > 0) == true;

    public override void Show()
    {
        base.Show();
        oldLabel.Text = NumberFormatHelper.Format(ItemCount);
        gemsLabel.Text = NumberFormatHelper.Format(ItemCount * GemsPerItem);
    }

    private protected static T Build<T>(
        PageMaker make, Transform? parent, string name, Icon icon, Func<PopupFrame, Label, Label, Button, T> create) where T : ExchangePopup
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, name, "lbl_exchange_title", "lbl_exchange_text", hasCross: false);
        var row = new SceneObject("Exchange", frame.Card).Rect;
        row.SiblingIndex = answers.SiblingIndex;
        row.Object.Add(new HorizontalLayout { Spacing = 40, Alignment = new(0.5f) });
        var oldLabel = make.Paper.IconLabel(row, icon, "", TextSize);
        make.Paper.Icon(row, Icon.Next).Rect.SizeDelta = new(ArrowSize);
        var gemsLabel = make.Paper.IconLabel(row, Icon.Gem, "", TextSize);
        return frame.Object.Add(create(frame, oldLabel, gemsLabel, make.RowButton(answers, "lbl_take", gold: true)));
    }

    /// <summary>Removes the old items from the profile, in the same transaction that adds the gems.</summary>
    protected abstract void RemoveItems();

    /// <summary>Called after the popup has closed, to show the gems or to continue with the next exchange.</summary>
    /// <param name="amount">Number of gems, which have already been added to the profile.</param>
    protected abstract void OnExchanged(int amount);

    private void Accept()
    {
        int amount = ItemCount * GemsPerItem;
        RewardLedger.Grant([new ResourceRewardData(ResourceType.Gems, amount, RarityType.Normal) { Source = Source }], RemoveItems);
        Close();
        OnExchanged(amount);
    }
}
