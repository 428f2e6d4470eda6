namespace Kelthorn.Level;

/// <summary>Hears when it is carried past a chosen place of its route.</summary>
public interface ILineTransportListener
{
    void OnLineTransportStarted();
}
