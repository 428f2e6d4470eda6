namespace Kelthorn.Engine;

public interface ICancelable
{
    /// <summary>The key that goes back was pressed while this was selected.</summary>
    void OnCancel();
}
