using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Gives the player a reward after a game update. <see cref="Setup"/> takes an optional callback that runs after the player has taken the
/// reward.
/// </summary>
public sealed class NewVersionOverlayPopup : StandardOverlayPopup
{
    /// <summary>
    /// Delay before the button can be pressed, in seconds. It keeps players from closing the popup before they have seen it.
    /// </summary>
    private const float DelayBeforeActive = 0.5f;

    private const float AmountSize = 66;

    private readonly Button takeButton;
    private Action? onTaken;

    private NewVersionOverlayPopup(PopupFrame frame, Button takeButton) : base(frame)
    {
        this.takeButton = takeButton;
        OnClick(takeButton, Take);
    }

    private static IReadOnlyList<NewVersionReward> Rewards => SettingsProvider.GetNewVersionRewardSettings().Rewards;

    public static NewVersionOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, _, answers) = OverlayPopups.BuildMessage(make, parent, "NewVersion", "lbl_newversion_title", "lbl_newversion_text", hasCross: false);
        var row = new SceneObject("Rewards", frame.Card).Rect;
        row.SiblingIndex = answers.SiblingIndex;
        row.Object.Add(new HorizontalLayout { Spacing = 60, Alignment = new(0.5f) });
        foreach (var reward in Rewards)
        {
            var icon = GamePictures.IconOf(ResourceOf(reward))!.Value;
            make.Paper.IconLabel(row, icon, Letters.FormatNumber(reward.Amount), AmountSize);
        }
        return frame.Object.Add(new NewVersionOverlayPopup(frame, make.RowButton(answers, "lbl_take", gold: true)));
    }

    public override void Setup(object[] args) => onTaken = args.FirstOrDefault() as Action;

    public override void Show()
    {
        base.Show();
        takeButton.Interactable = false;
        RunDelayed(DelayBeforeActive, () => takeButton.Interactable = true);
    }

    private static ResourceType ResourceOf(NewVersionReward reward) => Enum.Parse<ResourceType>($"{reward.Type}");

    private void Take()
    {
        ProfileManager.Profile.IsNewVersion = false;
        foreach (var reward in Rewards) ProfileManager.AddResource(ResourceOf(reward), reward.Amount, ResourceGainSource.NewVersionPopup);
        CurrencyManager.I.PlayAddAnimations(Rewards.Select(static reward => (ResourceOf(reward), reward.Amount)));
        Close();
        onTaken?.Invoke();
    }
}
