using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Kelthorn.Server;

/// <summary>Where connections come in. While there is no file left for one more, the next waits with the system.</summary>
internal sealed class Turnstile(IConnectionListenerFactory sockets, Doorkeeper door) : IConnectionListenerFactory
{
    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) => new Port(await sockets.BindAsync(endpoint, cancellationToken), door);

    private sealed class Port(IConnectionListener port, Doorkeeper door) : IConnectionListener
    {
        public EndPoint EndPoint => port.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default)
        {
            await door.WaitForRoom(cancellationToken);
            return await port.AcceptAsync(cancellationToken);
        }

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => port.UnbindAsync(cancellationToken);

        public ValueTask DisposeAsync() => port.DisposeAsync();
    }
}
