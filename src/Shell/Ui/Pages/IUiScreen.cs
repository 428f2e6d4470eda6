namespace Tamsel.UI;

/// <summary>A screen that shows and hides its own object. Most screens derive from <see cref="UiScreen"/>.</summary>
public interface IUiScreen
{
    /// <summary>Name of the page that the screen belongs to.</summary>
    string ScreenName { get; }

    /// <summary>Called to show the screen, which may already be open.</summary>
    void OnOpen();

    void OnClose();
}
