using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Keeps track of all overlay popups: the existing ones, the one on screen and those waiting in the queue.</summary>
internal sealed class OverlayPopupRegistry
{
    private readonly ListPriorityQueue<QueuedOverlayPopup> queue = new();

    public Dictionary<OverlayPopupType, BaseOverlayPopup> Popups { get; } = [];

    /// <summary>The popup on screen, or null if there is none.</summary>
    public QueuedOverlayPopup? Current { get; set; }

    /// <summary>
    /// Whether to show the next popup in the queue now, because no popup is on screen or the current one has a lower priority.
    /// </summary>
    public bool HasNext => queue.HasItems && (Current is null || queue.Peek().Priority > Current.Priority);

    public void Add(BaseOverlayPopup popup, object[] args) => Add(new(popup, args, PriorityOf(popup.Type)));

    public void Add(QueuedOverlayPopup request) => queue.Enqueue(request, request.Priority);

    public QueuedOverlayPopup TakeNext() => queue.Dequeue();

    public void RemoveFromQueue(OverlayPopupType type) => queue.RemoveAll(request => request.Popup.Type == type);

    /// <summary>Removes a popup that is about to be destroyed, together with all requests for it.</summary>
    public void Forget(BaseOverlayPopup popup)
    {
        Popups.Remove(popup.Type);
        queue.RemoveAll(request => request.Popup == popup);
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
