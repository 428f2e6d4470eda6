namespace Tamsel.UI;

/// <summary>A full-screen page that shows and hides its own object. Most screens derive from <see cref="UiScreen"/>.</summary>
public interface IUiScreen
{
    /// <summary>Name under which the screen is registered as a page with the <see cref="UiController"/>.</summary>
    string ScreenName { get; }

    /// <summary>Called to show the screen, which may already be open.</summary>
    void OnOpen();

    void OnClose();
}
