using Kelthorn.Engine;
using Kelthorn.Progression;
using Kelthorn.Shop;
using Kelthorn.Ui;

namespace Kelthorn.Menus;

/// <summary>Registers the templates of all popups that can appear on top of any page.</summary>
public static class OverlayPopups
{
    private const float Width = 820;

    public static void Register()
    {
        Register(OverlayPopupType.Quit, QuitOverlayPopup.Build);
        Register(OverlayPopupType.Error, ErrorOverlayPopup.Build);
        Register(OverlayPopupType.NoInternet, NoInternetOverlayPopup.Build);
        Register(OverlayPopupType.PauseRound, PauseOverlayPopup.Build);
        Register(OverlayPopupType.ResolveConflictSaves, ResolveConflictSavesOverlayPopup.Build);
        RegisterNotice(OverlayPopupType.PlayedElsewhere, "lbl_elsewhere_title", "lbl_elsewhere_text", "lbl_ok");
        RegisterNotice(OverlayPopupType.UnreadableSave, "lbl_error_title", "lbl_error_saves", "lbl_ok", allowsEscape: false);
        RegisterNotice(OverlayPopupType.LeftDuel, "lbl_leftduel_title", "lbl_leftduel_text", "lbl_ok");

        Register(OverlayPopupType.GDPR, ConsentOverlayPopup.Build);
        RegisterNotice(OverlayPopupType.UpdateRequired, "lbl_update_title", "lbl_update_text", "lbl_update_button", allowsEscape: false);
        Register(OverlayPopupType.NewVersion, NewVersionOverlayPopup.Build);

        Register(OverlayPopupType.Rating, RatingOverlayPopup.Build);
        RegisterNotice(OverlayPopupType.Feedback, "lbl_feedback_title", "lbl_feedback_text", "lbl_ok");

        Register(OverlayPopupType.TutorialResourceReward, TutorialRewardOverlayPopup.Build);
        Register(OverlayPopupType.TutorialArrowReward, FirstRewardPopup.Build);
        Register(OverlayPopupType.NameInput, NameInputOverlayPopup.Build);
        Register(OverlayPopupType.FirstNameInput, FirstNameInputOverlayPopup.Build);

        Register(OverlayPopupType.ReplaceTask, ReplaceTaskOverlayPopup.Build);
        Register(OverlayPopupType.ScheduleEvent, ScheduleEventOverlayPopup.Build);
        Register(OverlayPopupType.OfferAggregator, OfferAggregatorOverlayPopup.Build);
        Register(OverlayPopupType.PurchaseConfirm, PurchaseConfirmOverlayPopup.Build);
        Register(OverlayPopupType.PurchaseChestConfirm, PurchaseChestConfirmOverlayPopup.Build);
        Register(OverlayPopupType.KeyExchange, KeyExchangePopup.Build);
        Register(OverlayPopupType.ChestExchange, ChestsExchangePopup.Build);
    }

    /// <summary>
    /// Creates a card with a title, a text and a row for the answer buttons. If <paramref name="hasCross"/> is false, there is no close
    /// button and the player has to choose an answer.
    /// </summary>
    internal static (PopupFrame Frame, Label Text, RectTransform Answers) BuildMessage(
        PageMaker make, Transform? parent, string name, string titleKey, string textKey, bool hasCross = true)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, name, titleKey, Width, hasCloseButton: hasCross);
        return (frame, make.MultilineText(frame.Card, textKey), PageMaker.ButtonRow(frame.Card));
    }

    private static void RegisterNotice(OverlayPopupType type, string titleKey, string textKey, string buttonKey, bool allowsEscape = true) =>
        Register(type, (make, parent) => NoticeOverlayPopup.Build(make, parent, type.ToString(), titleKey, textKey, buttonKey, allowsEscape));

    /// <summary>Registers a popup template. Each scene creates its own instance, in the colours of the scene's world.</summary>
    private static void Register(OverlayPopupType type, Func<PageMaker, Transform?, BaseOverlayPopup> build) => Templates.Register($"Popups/{type}", parent =>
    {
        var popup = build(new(UIManager.I.World), parent);
        popup.Object.SetActive(false);
        return popup.Object;
    });
}
