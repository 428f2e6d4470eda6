namespace Kelthorn.Ui;

/// <summary>A request to show a popup.</summary>
/// <param name="Popup">The popup to show.</param>
/// <param name="Args">
/// Arguments for <see cref="BaseOverlayPopup.Setup"/>. They are passed again if the popup returns after being replaced by a more important
/// one.
/// </param>
/// <param name="Priority">Priority of the popup. Higher values are shown first.</param>
internal sealed record QueuedOverlayPopup(BaseOverlayPopup Popup, object[] Args, int Priority);
