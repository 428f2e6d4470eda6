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
    private const float TextSize = 66, SignSize = 48;

    private readonly Label old, gems;

    private protected ExchangePopup(PopupFrame frame, Label old, Label gems, Button take) : base(frame)
    {
        (this.old, this.gems) = (old, gems);
        On(take, Take);
    }

    /// <summary>Number of old items that the player still has.</summary>
    protected abstract int Count { get; }

    /// <summary>Gems that the player gets for each old item.</summary>
    protected abstract int Rate { get; }

    protected abstract ResourceGainSource Source { get; }

    protected static ProfileData Profile => ProfileManager.Profile;

    protected static bool HasOldChests => Profile.ChestValues?.Values.Any(static count => count > 0) == true;

    public override void Show()
    {
        base.Show();
        old.Text = NumberFormatHelper.Format(Count);
        gems.Text = NumberFormatHelper.Format(Count * Rate);
    }

    private protected static T Build<T>(
        PageMaker make, Transform? parent, string name, Icon icon, Func<PopupFrame, Label, Label, Button, T> create) where T : ExchangePopup
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, name, "lbl_exchange_title", "lbl_exchange_text", hasCross: false);
        var row = new SceneObject("Exchange", frame.Card).Rect;
        row.SiblingIndex = answers.SiblingIndex;
        row.Object.Add(new HorizontalLayout { Spacing = 40, Alignment = new(0.5f) });
        var old = make.Paper.Tagged(row, icon, "", TextSize);
        make.Paper.Icon(row, Icon.Next).Rect.SizeDelta = new(SignSize);
        var gems = make.Paper.Tagged(row, Icon.Gem, "", TextSize);
        return frame.Object.Add(create(frame, old, gems, make.Answer(answers, "lbl_take", gold: true)));
    }

    /// <summary>Removes the old items from the profile, in the same transaction that adds the gems.</summary>
    protected abstract void Pay();

    /// <summary>Called after the popup has closed, to show the gems or to continue with the next exchange.</summary>
    /// <param name="amount">Gems that have already been added to the profile.</param>
    protected abstract void GoOn(int amount);

    private void Take()
    {
        int amount = Count * Rate;
        RewardLedger.Book([new ResourceRewardData(ResourceType.Gems, amount, RarityType.Normal) { Source = Source }], Pay);
        Close();
        GoOn(amount);
    }
}
