namespace Kelthorn.Ui;

/// <summary>Somebody wants a popup.</summary>
/// <param name="Args">What it is set up with each time it comes.</param>
internal sealed record QueuedOverlayPopup(BaseOverlayPopup Popup, object[] Args, int Priority);
