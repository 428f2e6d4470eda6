using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Kelthorn.Server;

/// <summary>Creates listeners that never open a port. Used by standalone servers, which don't communicate with other servers.</summary>
internal sealed class NullListenerFactory : IConnectionListenerFactory
{
    public ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken = default) => new(new NullListener(endpoint));

    private sealed class NullListener(EndPoint endpoint) : IConnectionListener
    {
        /// <summary>Completes with null when the listener is closed. This ends the accept loop.</summary>
        private readonly TaskCompletionSource<ConnectionContext?> nextConnection = new();

        public EndPoint EndPoint => endpoint;

        public ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken = default) => new(nextConnection.Task);

        public ValueTask UnbindAsync(CancellationToken cancellationToken = default) => DisposeAsync();

        public ValueTask DisposeAsync()
        {
            nextConnection.TrySetResult(null);
            return default;
        }
    }
}
