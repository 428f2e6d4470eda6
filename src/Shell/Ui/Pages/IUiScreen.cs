namespace Tamsel.UI;

/// <summary>A screen that shows and hides its own object. Most screens derive from <see cref="UiScreen"/>.</summary>
public interface IUiScreen
{
    /// <summary>Name of the page that the screen belongs to.</summary>
    string ScreenName { get; }

    /// <summary>Called when the screen should be shown, possibly while it is already open.</summary>
    void OnOpen();

    void OnClose();
}
