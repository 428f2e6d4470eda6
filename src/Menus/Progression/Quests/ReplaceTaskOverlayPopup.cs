using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Popup that lets the player replace a quest by paying gems or watching an advert. <see cref="Setup"/> expects the quest's section and
/// type.
/// </summary>
public sealed class ReplaceTaskOverlayPopup : StandardOverlayPopup
{
    private readonly Parts parts;
    private QuestSectionType section;
    private QuestType quest;

    private ReplaceTaskOverlayPopup(PopupFrame frame, Parts parts) : base(frame)
    {
        this.parts = parts;
        frame.Closed = Close;
        OnClick(parts.Ok, Close);
        OnClick(parts.Pay, () =>
        {
            if (!frame.HasJustOpened) Pay();
        });
        parts.Video.Clicked += PlayVideo;
    }

    private static QuestsProfile Quests => ProfileManager.Profile.QuestsProfile;

    public static ReplaceTaskOverlayPopup Build(PageMaker make, Transform? parent)
    {
        var (frame, text, answers) = OverlayPopups.BuildMessage(make, parent, "ReplaceTask", "lbl_quest_replace_title", "lbl_quest_replace_text");
        var ok = make.RowButton(answers, "lbl_ok", gold: true);
        var pay = make.RowButton(answers, "lbl_quest_replace");
        var price = make.Paper.AddPrice(pay, Icon.Gem, 0);
        var video = WatchRewardedVideoBlock.Build(make, answers);
        video.Object.Add(new LayoutElement { PreferredWidth = 0, FlexWeight = 1 });
        return frame.Object.Add(new ReplaceTaskOverlayPopup(frame, new(text, ok, pay, price, video)));
    }

    public override void Setup(object[] args)
    {
        section = (QuestSectionType)args[0];
        quest = (QuestType)args[1];

        bool hasOther = QuestManager.HasAvailableQuests;
        LocalizationItem.Set(parts.Text, hasOther ? "lbl_quest_replace_text" : "lbl_quest_replace_none");
        parts.Ok.Object.SetActive(!hasOther);
        parts.Pay.Object.SetActive(hasOther);
        ShowPrice();
        parts.Video.Object.SetActive(hasOther && WatchRewardedVideoBlock.IsOffered && Quests.CurQuestVideoReplacesAmount > 0);
    }

    public override void Show()
    {
        base.Show();
        if (parts.Pay.Object.ActiveSelf) ExtraLayerUI.I.ShowTopBarCounter(ResourceType.Gems);
    }

    public override void Hide(bool notify)
    {
        parts.Video.OnHide();
        if (parts.Pay.Object.ActiveSelf) ExtraLayerUI.I.HideTopBarCounter(ResourceType.Gems);
        base.Hide(notify);
    }

    /// <summary>Updates the price every frame, because it is reset once a day.</summary>
    protected override void OnFrame()
    {
        if (IsShown) ShowPrice();
    }

    private void ShowPrice() => parts.Price.Text = NumberFormatHelper.Format(Quests.CurQuestReplaceCost);

    private void PlayVideo()
    {
        if (!IsShown) return;

        // By the time the advert ends, the popup may have been opened for another quest.
        var (paidSection, paidQuest) = (section, quest);
        parts.Video.OnClick(AdPlacement.Quest_update, isWatched =>
        {
            if (!isWatched) return;
            QuestManager.ReplaceQuestForVideo(paidSection, paidQuest);
            Close();
        });
    }

    private void Pay()
    {
        int missing = Quests.CurQuestReplaceCost - ProfileManager.GetResource(ResourceType.Gems);
        if (missing > 0 && !NotEnoughResPopup.HasAffordableLot(ResourceType.Gems, missing))
        {
            // Keep the popup open, because the message appears at its gem counter. The page below doesn't have one.
            CurrencyManager.I.ShowNotEnough(ResourceType.Gems);
            return;
        }

        if (missing <= 0) QuestManager.ReplaceQuestForGems(section, quest);
        Close();
        if (missing > 0)
            NotEnoughResPopup.Show(ResourceType.Gems, missing, () => OverlayPopupController.I.ShowPopup(Type, section, quest));
    }

    private sealed record Parts(Label Text, Button Ok, Button Pay, Label Price, WatchRewardedVideoBlock Video);
}
