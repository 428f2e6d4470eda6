using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Which popups there are, which one is on the screen, and which ones wait.</summary>
internal sealed class OverlayPopupRegistry
{
    private readonly ListPriorityQueue<QueuedOverlayPopup> waiting = new();

    public Dictionary<OverlayPopupType, BaseOverlayPopup> Popups { get; } = [];

    /// <summary>The one on the screen.</summary>
    public QueuedOverlayPopup? Current { get; set; }

    /// <summary>Whether somebody waits who may come now: because nobody is there, or before the one who is.</summary>
    public bool HasNext => waiting.HasItems && (Current is null || waiting.Peek().Priority > Current.Priority);

    public void Add(BaseOverlayPopup popup, object[] args) => Add(new(popup, args, PriorityOf(popup.Type)));

    public void Add(QueuedOverlayPopup request) => waiting.Enqueue(request, request.Priority);

    public QueuedOverlayPopup TakeNext() => waiting.Dequeue();

    public void StopWaiting(OverlayPopupType type) => waiting.RemoveAll(request => request.Popup.Type == type);

    /// <summary>Nobody will see it any more.</summary>
    public void Forget(BaseOverlayPopup popup)
    {
        Popups.Remove(popup.Type);
        waiting.RemoveAll(request => request.Popup == popup);
        if (Current?.Popup == popup) Current = null;
    }

    private static int PriorityOf(OverlayPopupType type) => type switch
    {
        OverlayPopupType.ReplaceTask or OverlayPopupType.ScheduleEvent or OverlayPopupType.ResolveConflictSaves or OverlayPopupType.PurchaseChestConfirm
            or OverlayPopupType.PurchaseConfirm or OverlayPopupType.Rating or OverlayPopupType.GDPR or OverlayPopupType.NewVersion
            or OverlayPopupType.UpdateRequired or OverlayPopupType.OfferAggregator => 45,
        OverlayPopupType.Feedback or OverlayPopupType.PauseRound or OverlayPopupType.NameInput or OverlayPopupType.TutorialArrowReward
            or OverlayPopupType.TutorialResourceReward or OverlayPopupType.FirstNameInput => 50,
        OverlayPopupType.Quit => 60,
        OverlayPopupType.NoInternet => 70,
        OverlayPopupType.KeyExchange or OverlayPopupType.ChestExchange => 90,
        OverlayPopupType.Error or OverlayPopupType.PlayedElsewhere or OverlayPopupType.UnreadableSave or OverlayPopupType.LeftDuel => 100,
        _ => throw new UnsupportedValueException(type),
    };
}
