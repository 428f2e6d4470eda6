using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>
/// Lets the player choose between the profile on this device and the one in the backup. <see cref="Setup"/> takes a callback that runs
/// after the choice.
/// </summary>
public sealed class ResolveConflictSavesOverlayPopup : StandardOverlayPopup
{
    private const float Width = 1120;

    private readonly PlayerDataCard local, remote;
    private readonly Button submit;
    private Action? onResolved;

    private ResolveConflictSavesOverlayPopup(PopupFrame frame, ToggleGroup group, PlayerDataCard local, PlayerDataCard remote, Button submit) : base(frame)
    {
        (this.local, this.remote, this.submit) = (local, remote, submit);
        local.Toggle.ValueChanged += _ => group.AllowsAllOff = false;
        remote.Toggle.ValueChanged += _ => group.AllowsAllOff = false;
        OnClick(submit, Submit);
    }

    public static ResolveConflictSavesOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, "ResolveConflictSaves", "lbl_saves_title", Width, hasCloseButton: false);
        LocalizationItem.Set(make.MultilineText(frame.Card, "lbl_saves_text"), "lbl_saves_text", Stage.Current.Platform.DataFolder);

        var cards = new SceneObject("Profiles", frame.Card).Rect;
        cards.Object.Add(new HorizontalLayout { Spacing = 30 });
        var group = cards.Object.Add(new ToggleGroup { AllowsAllOff = true });

        PlayerDataCard local = new(make, cards, group), remote = new(make, cards, group);
        var submit = make.RowButton(PageMaker.ButtonRow(frame.Card), "lbl_saves_keep", gold: true);
        return frame.Object.Add(new ResolveConflictSavesOverlayPopup(frame, group, local, remote, submit));
    }

    public override void Setup(object[] args) => onResolved = args.FirstOrDefault() as Action;

    public override void Show()
    {
        local.SetData(SaveSummary.Of(ProfileManager.Profile, isCloud: false));
        remote.SetData(SaveSummary.Of(SaveDataTransfer.I.CloudProfile!, isCloud: true));

        // The player may already have chosen between other profiles.
        local.Toggle.Group!.AllowsAllOff = true;
        local.Toggle.SetQuietly(false);
        remote.Toggle.SetQuietly(false);
        base.Show();
    }

    protected override void OnFrame() => submit.Interactable = local.Toggle.IsOn || remote.Toggle.IsOn;

    private void Submit()
    {
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        var transfer = SaveDataTransfer.I;
        if (local.Toggle.IsOn) transfer.ApplyLocalProfile();
        else transfer.ApplyCloudProfile();
        Close();
        SaveProvider.SetPlayerId(transfer.CloudPlayerId);
        onResolved?.Invoke();
    }
}
