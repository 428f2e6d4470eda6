namespace Tamsel.UI;

/// <summary>What a screen does itself: it shows and hides its own object. Most take <see cref="UiScreen"/>.</summary>
public interface IUiScreen
{
    /// <summary>The name of its page.</summary>
    string ScreenName { get; }

    /// <summary>May come while it is open already.</summary>
    void OnOpen();

    void OnClose();
}
