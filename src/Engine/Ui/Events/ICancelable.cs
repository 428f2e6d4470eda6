namespace Kelthorn.Engine;

public interface ICancelable
{
    /// <summary>Called when the player presses the back key while this object is selected.</summary>
    void OnCancel();
}
